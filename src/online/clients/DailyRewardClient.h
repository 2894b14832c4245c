#pragma once
#include <map>

#include "online/records/DailyReward.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class ClientCache;
class IapClient;
class ItemTxClient;
class RequestFactory;

// The tables of the active policy, and where the player stands in it.
struct DailyRewardCache {
    void InitializeCache(const StartDailyRewardResponse& response);  // throws when it lacks its policy
    void UpdateCache(const DailyRewardBaseResponse& response);

    std::optional<DrPolicyDto> Policy;  // none until a start has brought it, and after one that hasn't
    std::map<std::int32_t, DrSequenceDto> sequenceByLength;
    std::map<std::int32_t, DrDayOfWeekDto> dayOfWeek;
    std::vector<DrFriendBonusDto> friendBonuses;
    std::map<std::int64_t, std::vector<RewardTableEntryDto>> rewardTableEntriesByTable;  // of all policies

    std::shared_ptr<const DrUserStateDto> UserState;
    std::optional<std::int64_t> DrRewardTableEntryId;
    std::optional<std::int64_t> DayOfWeekRewardTableEntryId;
    bool rewardWasCollected = false;  // by the last start
};

// The streak of daily rewards. The result of an answer tells whether the services did what was asked.
class DailyRewardClient {
  public:
    // Without `items` no reward is applied, without `purchases` no advert is signed for, and without a
    // `persistentCache` each start has to bring all tables.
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

    // As a part of another call. Its outputs are not applied: the items of that answer hold them already.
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
