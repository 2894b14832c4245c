#include "ui/PopupSystem.h"

#include <utility>

#include "app/BingoService.h"
#include "platform/Tweens.h"
#include "ui/ScreenManager.h"

namespace bingo {

FIELDS(PopupScreen, Alpha, DurationIn, DurationOut)
FIELDS(PopupSystem, Screen, Blocker, InteractionBlocker)

// Where another fade is under way, this one goes on from there in its place.
void PopupScreen::Fade(float alpha, float seconds, std::function<void()> then) {
    _isFading = true;
    StartTween<TweenAlpha>(Object(), seconds, alpha).Then = [this, then = std::move(then)] {
        _isFading = false;
        if (then)
            then();
    };
}

void PopupSystem::OnCreated() {
    BingoService::Popup = this;
    BingoService::Screen->OnScreenPushed.Add({this, &PopupSystem::OnStackChanged});
    BingoService::Screen->OnScreenPopped.Add({this, &PopupSystem::OnStackChanged});
}

void PopupSystem::OnDestroyed() {
    BingoService::Popup = nullptr;
    BingoService::Screen->OnScreenPushed.Remove({this, &PopupSystem::OnStackChanged});
    BingoService::Screen->OnScreenPopped.Remove({this, &PopupSystem::OnStackChanged});
}

void PopupSystem::OnStackChanged(const UIScreen&) {
    const bool isCovered = BingoService::Screen->ScreenCount() > 0;
    if (std::exchange(_isDimmed, isCovered) == isCovered)
        return;
    if (!isCovered)
        return Screen->FadeOut([this] { Blocker->Clear(); });
    if (!Blocker->IsBlocking())
        Blocker->SetBlocking(true);  // it still is while the ground grows bright again
    Screen->FadeIn();
}

}  // namespace bingo
