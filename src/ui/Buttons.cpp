#include "ui/Buttons.h"

#include <cmath>

#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "platform/Controls.h"

namespace bingo {

FIELDS(OnClickPlaySound, SoundId, Sparks)
FIELDS(UiButtonChangeActive, Target, ActiveNormal, ActiveHovered, ActivePressed)
FIELDS(UiButtonSpriteController, PanelEnabled, PanelDisabled)
FIELDS(LoadingSpinnerController, Rate, Snap)
FIELDS(UiButtonSpinner, Spinner, Label)

void OnClickPlaySound::OnClick() {
    if (Sparks)
        Sparks->Play();
    BingoService::Audio->PlaySfx(SoundId);
}

void UiButtonSpriteController::OnLateFrame() {
    const bool isEnabled = Ref(Object().Find<Button>())->IsClickable;
    for (const auto& [panel, isShown] :
         {std::pair{PanelEnabled, isEnabled}, std::pair{PanelDisabled, !isEnabled}})
        if (panel && panel->IsSelfActive() != isShown)
            panel->SetActive(isShown);
}

void LoadingSpinnerController::OnFixedStep() {
    const double steps = std::floor(Object().Owner().Time.FixedTime() * Rate * Snap);
    Object().Rotation = float(360 * steps / Snap);
}

void UiButtonSpinner::SetWaiting(bool isWaiting) {
    Spinner->SetActive(isWaiting);
    Label->SetActive(!isWaiting);
}

}  // namespace bingo
