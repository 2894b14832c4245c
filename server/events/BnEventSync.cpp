// Lists a player's timed events, and pays the rewards that have become due in them.
#include "server/AllServices.h"
#include "server/events/Entry.h"
#include "server/events/Standings.h"

namespace bingo {
namespace {

// Returns null if there is nothing to pay.
TxOutput Pay(Services& services, const Entry& entry, const List<BnItemQuantityDto>& items,
             std::int64_t times) {
    if (items.empty() || times <= 0)
        return nullptr;
    std::vector<ItemChange> gains;
    for (const auto& [itemDefId, quantity] : items)
        gains.push_back({itemDefId, quantity * times});
    return services.Items.Change(entry.UserId, gains);
}

// Pays the rewards that are due in an event. Returns null if there are none.
std::shared_ptr<BnEventRewardsDto> Settle(Services& services, Entry& entry, const Standings& standings) {
    const BnEventPropertiesDto& rules = entry.Rules();
    const Date now = services.Time.UtcNow();
    BnEventRewardsDto paid;

    const std::int32_t claims =
        std::min(entry.Instance.CompleteCount, rules.MaxCompleteClaims.value_or(INT32_MAX));
    paid.ProcessedCompleteRewards = Pay(services, entry, rules.RewardItems, claims - entry.PaidCompletions);
    if (paid.ProcessedCompleteRewards) {
        entry.PaidCompletions = claims;
        entry.Instance.ProcessedCompleteDate = now;
    }

    const bool isPlaced = standings.GetRank(entry.UserId).value_or(INT32_MAX) < rules.ThresholdRank;
    if (isPlaced && now >= entry.Turn.End && !entry.Instance.ProcessedRankDate) {
        paid.ProcessedRankRewards = Pay(services, entry, rules.RewardItemsRanked, 1);
        entry.Instance.ProcessedRankDate = now;
    }

    if (!rules.RewardItemsBonus.empty()) {
        const std::chrono::seconds interval = std::chrono::minutes(rules.BonusRewardInterval);
        const std::int64_t due = std::max<std::int64_t>(
            standings.CountIntervalsInLead(entry.UserId, interval) - entry.PaidIntervals, 0);
        paid.ProcessedBonusRewards = Pay(services, entry, rules.RewardItemsBonus, due);
        paid.TotalBonusRewardSeconds = std::int32_t(due * interval.count());
        entry.PaidIntervals += due;
    }

    if (!paid.ProcessedCompleteRewards && !paid.ProcessedRankRewards && !paid.ProcessedBonusRewards)
        return nullptr;
    entry.Save();
    return std::make_shared<BnEventRewardsDto>(paid);
}

BnEventDto SettleAndDescribe(Services& services, Entry& entry) {
    const Standings standings(services, entry.Turn);
    BnEventDto event{.EventId = entry.Turn.EventId,
                     .EventProperties = std::make_shared<BnEventPropertiesDto>(entry.Turn.GetProperties()),
                     .EventLeaderboard = std::make_shared<BnEventLeaderboardDto>(standings.GetLeaderboard())};
    if (entry.HasJoined()) {
        event.EventRewards = Settle(services, entry, standings);
        event.EventInstance = standings.GetInstance(entry);
    }
    return event;
}

// Both lists are present even if empty: the game keeps its old entries if one is absent.
template <class Request>
Services::ResponseTo<Request> Sync(Services& services, const Request&, const Caller& user) {
    std::vector<BnEventDto> active, expired;
    for (Entry& entry : Entry::GetActive(services, user.Id))
        active.push_back(SettleAndDescribe(services, entry));
    for (Entry& entry : Entry::GetEnded(services, user.Id)) {
        expired.push_back(SettleAndDescribe(services, entry));
        entry.Close();
    }
    return {active, expired};
}

}  // namespace

void AddBnEventSync(Services& services) {
    Entry::DefineTables(services.Db);
    Standings::DefineTables(services.Db);
    services.On<BnEventSyncRequest>(std::bind_front(Sync<BnEventSyncRequest>, std::ref(services)));
    services.On<BnGetUserEventsRequest>(std::bind_front(Sync<BnGetUserEventsRequest>, std::ref(services)));
}

}  // namespace bingo
