#pragma once
#include "rewards/challenge/ChallengeDisplays.h"
#include "ui/BackQuitCheck.h"

namespace bingo {

// The challenge on the map: a sheet beyond the left edge, which its tab slides out. From elsewhere it is
// opened by OnDailyChallengeTransitionPopup. All tweens below it are part of that slide.
class ChallengePopupController : public Component {
  public:
    Ref<ChallengeSheet> Sheet;
    Ref<ChallengeTimerDisplay> TimerDisplay;
    Ref<SceneObject> ClaimButtonObj, ClaimBadge, Blocker;

    bool IsShowing() const { return _isShowing; }
    void OnTabPressed() { HandleTransitionChallenges({.Open = !_isShowing}); }
    void ClaimReward();

    void OnEnabled() override;

  private:
    void SetDisplay();
    void HandleChallengeStateChanged(const OnDailyChallengeStateChanged&) { SetDisplay(); }
    void HandleTransitionChallenges(const OnDailyChallengeTransitionPopup& asked);
    void HandleBackKey(const OnBackKeyOverScene& key);

    bool _isShowing = false;
};

}  // namespace bingo
