#include "ui/PopupSystem.h"

#include <algorithm>
#include <utility>

#include "app/BingoService.h"
#include "app/CallHelper.h"
#include "platform/scene/Tweens.h"
#include "ui/BingoPopup.h"
#include "ui/Buttons.h"
#include "ui/StandardPopups.h"

namespace bingo {

// Fades out its object as the screen dims, so that no buttons show behind a popup.
class FadesUnderPopups : public Component {
  public:
    Ref<SceneObject> OtherShade;  // the shade of a cover that isn't a popup

    void OnLateFrame() override {
        const PopupScreen& shade = *BingoService::Popup->Screen;
        Object().Alpha = 1 - shade.Object().Alpha / shade.Alpha;
        if (OtherShade && OtherShade->IsActive())
            Object().Alpha *= 1 - OtherShade->Alpha;
    }
};

// Shows a sign on the InteractionBlocker during a slow request, unless a popup already shows one.
class ShowsSlowCalls : public Component {
  public:
    Ref<SceneObject> Sign;

    void OnFixedStep() override {
        const bool isWaiting = BingoService::Popup->InteractionBlocker->IsBlocking() &&
                               BingoService::CallHelper->DownloadCount > 0;
        _seconds = isWaiting ? _seconds + Clock::StepSeconds : 0;
        Sign->SetActive(_seconds > 1.5 && !IsShownByPopup());
    }

  private:
    static bool IsShownByPopup() {
        const auto* const waiting = BingoService::Screen->GetScreen<PopupWait>();
        const auto spinners = BingoService::Popup->Object().FindAllBelow<LoadingSpinnerController>();
        return (waiting && waiting->IsPushed()) ||
               std::ranges::any_of(spinners, &LoadingSpinnerController::IsRunning);
    }

    double _seconds = 0;
};

FIELDS(FadesUnderPopups, OtherShade)
FIELDS(ShowsSlowCalls, Sign)
FIELDS(PopupScreen, Alpha, DurationIn, DurationOut)
FIELDS(PopupSystem, Screen, Blocker, InteractionBlocker)

// Replaces a running fade, and continues from its current alpha.
void PopupScreen::Fade(float alpha, float seconds, const Event<>& ended) {
    _isFading = true;
    StartTween<TweenAlpha>(Object(), seconds, alpha).Then = [this, &ended] {
        _isFading = false;
        ended.Raise();
    };
}

void PopupSystem::OnCreated() {
    BingoService::Popup = this;
    ScreenManager& screens = *BingoService::Screen;
    screens.RegisterRoot(*Ref(Object().Find<UiRoot>()));
    screens.LoadScreenMethod = BingoPopup::AcquireSceneObjectInstance;
    screens.OnScreenPushed.Add({this, &PopupSystem::OnStackChanged});
    screens.OnScreenPopped.Add({this, &PopupSystem::OnStackChanged});
    Screen->OnFadeOut.Add({this, &PopupSystem::DisableBlocker});
}

void PopupSystem::OnDestroyed() {
    BingoService::Popup = nullptr;
}

// A screen may push others before its own event is raised, so the count can jump.
void PopupSystem::OnStackChanged(const UIScreen&) {
    const bool isCovered = BingoService::Screen->ScreenCount() > 0;
    if (std::exchange(_isDimmed, isCovered) == isCovered)
        return;
    if (!isCovered)
        return Screen->FadeOut();
    if (!std::exchange(_holdsBlocker, true))
        Blocker->SetBlocking(true);
    Screen->FadeIn();
}

void PopupSystem::DisableBlocker() {
    if (std::exchange(_holdsBlocker, false))
        Blocker->SetBlocking(false);
}

}  // namespace bingo
