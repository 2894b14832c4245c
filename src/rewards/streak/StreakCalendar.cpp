#include "rewards/streak/StreakCalendar.h"

#include "app/BingoService.h"
#include "app/scene/ServiceArt.h"
#include "match/BingoDefines.h"
#include "online/records/BnCommon.h"
#include "player/InventoryTools.h"
#include "rewards/streak/DailyRewardsController.h"

namespace bingo {
namespace {

void AddFirst(std::vector<StreakReward>& totals, const std::vector<ItemTxParamDto>& lines) {
    if (lines.empty())
        return;
    if (StreakReward* const total = FindBy(totals, &StreakReward::ItemDefId, lines[0].in_ItemDef_id))
        total->Quantity = ToInt(std::int64_t(total->Quantity) + lines[0].outChangeQuantity);
    else
        totals.push_back({lines[0].in_ItemDef_id, lines[0].outChangeQuantity});
}

}  // namespace

void StreakReward::Show(Label& quantity, Sprite& icon) const {
    quantity.Caption = std::to_string(Quantity);
    icon.Image = BingoService::Art->GetSpriteNameByItemDefId(ItemDefId);
}

StreakCalendar StreakCalendar::Of(const DailyRewardsController& streak) {
    const DrSequenceDto* const current = streak.GetCurrentSequence();
    const std::int32_t today = current ? current->streakSequence : 0;
    StreakCalendar calendar;

    StreakReward reward{BnItemDefId::SOFT_CURRENCY, 0};
    SegmentType segment = SegmentType::End;
    for (const auto& [day, row] : streak.Client.Cache().sequenceByLength) {
        if (const auto line =
                BingoService::InventoryTools->GetEarnedItemTxParamByTxId(row.reward_itemTx_id.value_or(0)))
            reward = {line->in_ItemDef_id, line->outChangeQuantity};
        const bool isHidden = streak.GetSequenceRewardMeta(day)["rewardHidden"].ValueOr(0) > 0;
        const bool isNew = day == today && streak.RewardAvailable();
        segment = isHidden                      ? SegmentType::End
                  : segment == SegmentType::End ? SegmentType::Start
                                                : SegmentType::Middle;
        if (day == today)
            calendar.TodayIndex = int(calendar.Days.size());
        calendar.Days.push_back({day, reward, isNew, day <= today && !isNew, isHidden, segment});
    }

    if (streak.RewardAvailable()) {
        AddFirst(calendar.Totals, streak.CurrentDayRewards);
        AddFirst(calendar.Totals, streak.CurrentSocialRewards);
    }
    return calendar;
}

}  // namespace bingo
