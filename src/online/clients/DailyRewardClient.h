#pragma once
#include <map>

#include "online/records/DailyReward.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class ClientCache;
class IapClient;
class ItemTxClient;
class RequestFactory;

// The tables of the active policy, and the player's progress in it.
struct DailyRewardCache {
    void InitializeCache(const StartDailyRewardResponse& response);  // throws if the policy is missing
    void UpdateCache(const DailyRewardBaseResponse& response);

    std::optional<DrPolicyDto> Policy;  // absent before the first start, and if the policy was missing
    std::map<std::int32_t, DrSequenceDto> sequenceByLength;
    std::map<std::int32_t, DrDayOfWeekDto> dayOfWeek;
    std::vector<DrFriendBonusDto> friendBonuses;
    std::map<std::int64_t, std::vector<RewardTableEntryDto>> rewardTableEntriesByTable;  // of all policies

    std::shared_ptr<const DrUserStateDto> UserState;
    std::optional<std::int64_t> DrRewardTableEntryId;
    std::optional<std::int64_t> DayOfWeekRewardTableEntryId;
    bool rewardWasCollected = false;  // during the last start
};

// The streak of daily rewards. Check each response's `result`: success handlers also run after a refusal.
class DailyRewardClient {
  public:
    // Without `items`, rewards aren't applied. Without `purchases`, claims for adverts are empty. Without a
    // `persistentCache`, the first start response has to contain all tables, and later ones at least the
    // policies.
    DailyRewardClient(RequestFactory& factory, const Clock& clock, ItemTxClient* items, IapClient* purchases,
                      ClientCache* persistentCache = nullptr)
        : _factory(factory),
          _clock(clock),
          _items(items),
          _purchases(purchases),
          _persistentCache(persistentCache) {}
    DailyRewardClient(const DailyRewardClient&) = delete;

    const DailyRewardCache& Cache() const { return _cache; }

    ServiceRequest<StartDailyRewardResponse> Start(std::int32_t friendCount, const Text& policyName);

    // For the game's start request, which includes that of the daily rewards. Here Start doesn't apply the
    // outputs, since the items in the same response already include them.
    StartDailyRewardRequest BuildStartRequestDto(std::int32_t friendCount, const Text& policyName) const;
    void Start(StartDailyRewardResponse response);

    ServiceRequest<DontRepairStreakResponse> DontRepairStreak(std::int32_t friendCount);
    ServiceRequest<RepairStreakByItemTxResponse> RepairStreakUsingItemTx(std::int32_t friendCount);
    ServiceRequest<RepairStreakByWatchAdResponse> RepairStreakByWatchAd(const Text& purchaseClientType,
                                                                        const Text& wadPayload,
                                                                        std::int32_t friendCount);
    ServiceRequest<WatchAdBonusResponse> WatchAdForBonus(const Text& purchaseClientType,
                                                         const Text& wadPayload, std::int32_t friendCount);

  private:
    DailyRewardBaseRequest BuildBase(std::int32_t friendCount) const;
    template <class Request>
    auto Call(const Request& request);
    template <class Request>
    auto CallWithAdvert(const Text& provider, const Text& token, std::int32_t friendCount);
    void UpdateLocalCache(StartDailyRewardResponse& response);

    RequestFactory& _factory;
    const Clock& _clock;
    ItemTxClient* _items;
    IapClient* _purchases;
    ClientCache* _persistentCache;
    DailyRewardCache _cache;
};

}  // namespace bingo
