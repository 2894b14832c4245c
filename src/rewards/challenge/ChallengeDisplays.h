#pragma once
#include "platform/widgets/Controls.h"
#include "rewards/challenge/ChallengeManager.h"

// The parts of the challenge's tab and popup.
namespace bingo {

// The row of one requirement.
class ChallengeObjectiveDisplay : public Component {
  public:
    Ref<Label> DescriptionLabel;
    Ref<SceneObject> CheckIcon;
    Ref<bingo::ProgressBar> ProgressBar;  // optional

    void SetRequirement(const std::string& description, std::int64_t numCompleted,
                        std::int64_t numRequirement);
};

// The reward, or a note that the next challenge comes soon.
class ChallengeRewardDisplay : public Component {
  public:
    Ref<Label> CooldownLabel, RewardAmount;
    Ref<SceneObject> PanelReward;  // the amount with its word and its icon

    void UpdateDisplay(DailyChallengeState state);
};

// The reward, and the requirements in the rows below this object.
class ChallengeSheet : public Component {
  public:
    Ref<ChallengeRewardDisplay> RewardDisplay;
    Ref<SceneObject> PanelNoChallenge;  // shown in place of the rows

    void UpdateDisplay(const ChallengeManager& challenge);
};

// Counts down while it is active, even in the closed sheet, and requests the next challenge at the end.
// Otherwise a new challenge only comes with a login.
class ChallengeTimerDisplay : public Component {
  public:
    Ref<Label> TimeLeft, Timer;  // the title and the time

    void SetState(DailyChallengeState state);

    void OnEnabled() override;

  private:
    void SetTimeLeftText(DailyChallengeState state);
    void SetTimerValue();
    void UpdateTimer();

    TimeSpan _shownLast = TimeSpan::max();  // last value shown, as the countdown never goes up
};

}  // namespace bingo
