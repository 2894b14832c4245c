#pragma once
#include "platform/widgets/Controls.h"
#include "rewards/challenge/ChallengeManager.h"

// What the challenge's tab and its popup are made of.
namespace bingo {

// The row of one requirement.
class ChallengeObjectiveDisplay : public Component {
  public:
    Ref<Label> DescriptionLabel;
    Ref<SceneObject> CheckIcon;
    Ref<bingo::ProgressBar> ProgressBar;  // it may have none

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

// The rows that lie below it, and the reward.
class ChallengeSheet : public Component {
  public:
    Ref<ChallengeRewardDisplay> RewardDisplay;
    Ref<SceneObject> PanelNoChallenge;  // in place of the rows

    void UpdateDisplay(const ChallengeManager& challenge);
};

// Counts down while it is shown, and then asks for the next challenge: nothing else does.
class ChallengeTimerDisplay : public Component {
  public:
    Ref<Label> TimeLeft, Timer;  // the title and the time

    void SetState(DailyChallengeState state);

    void OnEnabled() override;

  private:
    void SetTimeLeftText(DailyChallengeState state);
    void SetTimerValue();
    void UpdateTimer();

    TimeSpan _shownLast = TimeSpan::max();  // it never counts up
};

}  // namespace bingo
