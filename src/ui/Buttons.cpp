#include "ui/Buttons.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "platform/scene/ClipPlayer.h"
#include "platform/widgets/Controls.h"

namespace bingo {

FIELDS(OnClickPlaySound, SoundId, Sparks)
FIELDS(UiClickAnimation, NamePress, NameRelease)
FIELDS(ButtonClickListener, CALL(Reset))
FIELDS(UiButtonActivateDeactivate, Target)
FIELDS(UiButtonChangeActive, Target, ActiveNormal, ActiveHovered, ActivePressed)
FIELDS(UiButtonSpriteController, PanelEnabled, PanelDisabled)
FIELDS(LoadingSpinnerController, Rate, Snap, IsSpinning)
FIELDS(UiButtonSpinner, Spinner, Label)
FIELDS(LanguageButton, Locale, ImageSelected)

void OnClickPlaySound::OnClick() {
    if (Sparks)
        Sparks->Play();
    BingoService::Audio->PlaySfx(SoundId);
}

void UiClickAnimation::OnEnabled() {
    OnPress(true);
    Object().Find<ClipPlayer>()->Stop();
}

void UiClickAnimation::OnPress(bool isDown) {
    Ref(Object().Find<ClipPlayer>())->Play(isDown ? NamePress : NameRelease);
}

void ButtonClickListener::Reset() {
    Clicked = false;
    ClickedFrame = 0;
}

void ButtonClickListener::OnClick() {
    if (!std::exchange(Clicked, true))
        ClickedFrame = Object().Owner().Time.FrameCount;
}

void UiButtonActivateDeactivate::OnPress(bool isDown) {
    if (!isDown && Target)
        Target->SetActive(!Target->IsActive());
}

void UiButtonSpriteController::UpdateState() {
    const bool isEnabled = Ref(Object().Find<Button>())->IsClickable;
    for (const auto& [panel, isShown] :
         {std::pair{PanelEnabled, isEnabled}, std::pair{PanelDisabled, !isEnabled}})
        if (panel)
            panel->SetActive(isShown);
}

void LoadingSpinnerController::Show(bool isShown) {
    IsSpinning = isShown;
    Object().SetActive(isShown);
}

void LoadingSpinnerController::OnFixedStep() {
    if (!IsSpinning)
        return;
    _turns += Rate * Clock::StepSeconds;
    const int steps = std::max(Snap, 1);
    Object().SetWorldRotation(float(360 * std::floor(_turns * steps) / steps));
}

void UiButtonSpinner::SetWaiting(bool isWaiting) {
    Spinner->Show(isWaiting);
    Label->SetActive(!isWaiting);
}

}  // namespace bingo
