#include "rewards/streak/StreakPrompts.h"

#include <algorithm>

#include "online/records/BnCommon.h"

namespace bingo {

FIELDS(PopupDailyRewardsRepairStreak, BASE(AdWatchPrompt))
FIELDS(PopupDailyRewardsBonus, BASE(AdWatchPrompt), panelRewardSingle, panelRewardDouble,
       labelFinalRewardSingle, labelFinalRewardA, labelFinalRewardB, spriteFinalRewardItemSingle,
       spriteFinalRewardItemA, spriteFinalRewardItemB, panelItemTreats, panelItemDiamondsSingle,
       panelItemDiamondsDouble, panelItemSpinsSingle, panelItemSpinsDouble)

void PopupDailyRewardsBonus::Setup(OnSelection callback, std::vector<StreakReward> rewards) {
    AdWatchPrompt::Setup(std::move(callback));
    if (rewards.empty())
        rewards.push_back({BnItemDefId::SOFT_CURRENCY, 0});

    panelRewardSingle->SetActive(rewards.size() == 1);
    panelRewardDouble->SetActive(rewards.size() > 1);
    rewards[0].Show(*labelFinalRewardSingle, *spriteFinalRewardItemSingle);
    rewards[0].Show(*labelFinalRewardB, *spriteFinalRewardItemB);
    if (rewards.size() > 1)
        rewards[1].Show(*labelFinalRewardA, *spriteFinalRewardItemA);

    const auto has = [&](std::int64_t item) {
        return std::ranges::count(rewards, item, &StreakReward::ItemDefId) > 0;
    };
    const bool diamonds = has(BnItemDefId::SOFT_CURRENCY), treats = has(BnItemDefId::TREATS),
               spins = has(BnItemDefId::SPIN);
    panelItemTreats->SetActive(treats);
    panelItemDiamondsSingle->SetActive(diamonds && !treats);
    panelItemDiamondsDouble->SetActive(diamonds && treats);
    panelItemSpinsSingle->SetActive(spins && !diamonds && !treats);
    panelItemSpinsDouble->SetActive(spins && (diamonds || treats));
}

}  // namespace bingo
