#pragma once
#include "analytics/adverts/PopupPromptAdWatch.h"
#include "rewards/streak/StreakCalendar.h"

namespace bingo {

// Offers to repair a broken streak.
class PopupDailyRewardsRepairStreak : public AdWatchPrompt {};

// Offers one or two rewards for an advert. The game never shows it.
class PopupDailyRewardsBonus : public AdWatchPrompt {
  public:
    Ref<SceneObject> panelRewardSingle, panelRewardDouble;
    Ref<Label> labelFinalRewardSingle, labelFinalRewardA, labelFinalRewardB;
    Ref<Sprite> spriteFinalRewardItemSingle, spriteFinalRewardItemA, spriteFinalRewardItemB;
    Ref<SceneObject> panelItemTreats, panelItemDiamondsSingle, panelItemDiamondsDouble;
    Ref<SceneObject> panelItemSpinsSingle, panelItemSpinsDouble;

    void Setup(OnSelection callback, std::vector<StreakReward> rewards = {});  // if empty, shows 0 diamonds
};

}  // namespace bingo
