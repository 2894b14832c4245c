#include "rewards/challenge/ChallengePopupController.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "platform/scene/Tweens.h"

namespace bingo {

FIELDS(ChallengePopupController, Sheet, TimerDisplay, ClaimButtonObj, ClaimBadge, Blocker, CALL(OnTabPressed),
       CALL(ClaimReward))

// Hides the sheet whenever the map comes into sight.
void ChallengePopupController::OnEnabled() {
    _isShowing = false;
    Blocker->SetActive(false);
    for (Tween* const slide : Object().FindAllBelow<Tween>()) {
        slide->Stop();
        slide->Reset();
    }
    SetDisplay();

    ListenTo(BingoService::EventBus->Of<OnBackKeyOverScene>(),
             {this, &ChallengePopupController::HandleBackKey});
    ListenTo(BingoService::EventBus->Of<OnDailyChallengeStateChanged>(),
             {this, &ChallengePopupController::HandleChallengeStateChanged});
    ListenTo(BingoService::EventBus->Of<OnDailyChallengeTransitionPopup>(),
             {this, &ChallengePopupController::HandleTransitionChallenges});
}

void ChallengePopupController::SetDisplay() {
    const ChallengeManager& challenge = *BingoService::ChallengeManager;
    const bool isComplete = challenge.State() == DailyChallengeState::COMPLETE &&
                            challenge.GetTimeRemaining() > TimeSpan::zero();  // otherwise the next is due
    Sheet->UpdateDisplay(challenge);
    ClaimButtonObj->SetActive(isComplete);
    ClaimBadge->SetActive(isComplete);
    TimerDisplay->Object().SetActive(challenge.HasChallenge() && !isComplete);
    TimerDisplay->SetState(challenge.State());
}

void ChallengePopupController::HandleTransitionChallenges(const OnDailyChallengeTransitionPopup& asked) {
    BingoService::Audio->PlaySfx(AudioDefs::BUTTON_PLAY_TAP);
    if (std::exchange(_isShowing, asked.Open) == asked.Open)
        return;

    Blocker->SetActive(_isShowing);
    for (Tween* const slide : Object().FindAllBelow<Tween>()) {
        slide->Method = _isShowing ? Easing::EaseOut : Easing::EaseIn;
        _isShowing ? slide->PlayForward() : slide->PlayReverse();
    }
    if (_isShowing) {
        SetDisplay();
        BingoService::Analytics->Popup("Popup_DailyChallengeShown");
    }
}

void ChallengePopupController::HandleBackKey(const OnBackKeyOverScene& key) {
    if (!_isShowing)
        return;
    key.IsTaken = true;
    HandleTransitionChallenges({.Open = false});
}

void ChallengePopupController::ClaimReward() {
    BingoService::ChallengeManager->Claim();
}

}  // namespace bingo
