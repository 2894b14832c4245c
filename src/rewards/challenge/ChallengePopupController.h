#pragma once
#include "rewards/challenge/ChallengeDisplays.h"
#include "ui/BackQuitCheck.h"

namespace bingo {

// The challenge on the map: a sheet beyond the left edge. Its tab slides it into sight, and so does
// OnDailyChallengeTransitionPopup. All tweens below this object are part of the slide.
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
