#include "online/clients/DailyRewardClient.h"

#include <algorithm>

#include "online/clients/ClientCache.h"
#include "online/clients/IapClient.h"
#include "online/clients/ItemTxClient.h"
#include "online/request/RequestFactory.h"

namespace bingo {
namespace {

// Masks the friend count with the user id and the time, so that it looks different every second.
ObfuscatedFriendCount ObfuscateFriendCount(std::int32_t friendCount, std::string_view userId, Date now) {
    const auto user = std::uint32_t(FromText<std::int64_t>(userId).value_or(0));
    const auto second = std::uint32_t(ToUnixTime(now + std::chrono::milliseconds(500)));
    const std::uint32_t crc = user ^ second, payload = crc ^ std::uint32_t(friendCount);
    return {crc, payload, std::uint64_t(crc) << 32 | payload};
}

}  // namespace

void DailyRewardCache::InitializeCache(const StartDailyRewardResponse& response) {
    const DrCacheUpdateDataDto tables =
        response.cacheUpdateData ? *response.cacheUpdateData : DrCacheUpdateDataDto();
    const auto policy = std::ranges::find(tables.policies, response.policyName, &DrPolicyDto::name);
    if (policy == tables.policies.end()) {
        Policy.reset();
        throw std::runtime_error("Local cache does not contain policy with name [" + response.policyName +
                                 "]");
    }
    Policy = *policy;

    // A table that is absent has not changed.
    const auto refill = [](auto& held, const auto& rows, const auto& add) {
        if (!rows.IsAbsent())
            held.clear();
        std::ranges::for_each(rows, add);
    };
    refill(sequenceByLength, tables.sequenceData, [&](const DrSequenceDto& day) {
        if (day.policy_id == Policy->id)
            sequenceByLength[day.streakSequence] = day;
    });
    refill(dayOfWeek, tables.dayOfWeekData, [&](const DrDayOfWeekDto& day) {
        if (day.policy_id == Policy->id)
            dayOfWeek[day.dayOfWeek] = day;
    });
    refill(friendBonuses, tables.friendBonuses, [&](const DrFriendBonusDto& tier) {
        if (tier.policy_id == Policy->id)
            friendBonuses.push_back(tier);
    });
    refill(rewardTableEntriesByTable, tables.rewardTableEntries, [&](const RewardTableEntryDto& entry) {
        rewardTableEntriesByTable[entry.rewardTable_id].push_back(entry);
    });

    UserState = response.currentUserState;
    DrRewardTableEntryId = response.drRewardTableEntryId;
    DayOfWeekRewardTableEntryId = response.dayOfWeekRewardTableEntryId;
    rewardWasCollected = !response.txOutputs.empty();
}

void DailyRewardCache::UpdateCache(const DailyRewardBaseResponse& response) {
    if (response.currentUserState)  // an incomplete response doesn't clear the calendar
        UserState = response.currentUserState;
    DrRewardTableEntryId = response.drRewardTableEntryId;
    DayOfWeekRewardTableEntryId.reset();
}

DailyRewardBaseRequest DailyRewardClient::BuildBase(std::int32_t friendCount) const {
    const Date now = _clock.UtcNow();
    return {now, std::make_shared<ObfuscatedFriendCount>(
                     ObfuscateFriendCount(friendCount, _factory.Authenticator->UserId, now))};
}

template <class Request>
auto DailyRewardClient::Call(const Request& request) {
    return _factory.Call(request).WithSuccessHandler([this](const DailyRewardBaseResponse& response) {
        _cache.UpdateCache(response);
        if (_items)
            for (const ItemTxResponse::TxOutputDto& output : response.txOutputs)
                _items->UpdateUserCache(output);
    });
}

template <class Request>
auto DailyRewardClient::CallWithAdvert(const Text& provider, const Text& token, std::int32_t friendCount) {
    const std::string claim = _purchases ? _purchases->SignWatchAdPayload(provider, token) : "";
    return Call(Request{BuildBase(friendCount), provider, claim})
        .WithSuccessHandler([this](const typename Request::Route::Response& response) {
            if (_purchases && response.purchase)
                _purchases->UpdateUntrustedInfo(*response.purchase);
        });
}

ServiceRequest<StartDailyRewardResponse> DailyRewardClient::Start(std::int32_t friendCount,
                                                                  const Text& policyName) {
    return Call(BuildStartRequestDto(friendCount, policyName))
        .WithSuccessHandler([this](const StartDailyRewardResponse& response) { Start(response); });
}

StartDailyRewardRequest DailyRewardClient::BuildStartRequestDto(std::int32_t friendCount,
                                                                const Text& policyName) const {
    // With an empty cacheHash, the services send all tables.
    return {BuildBase(friendCount), policyName, XDictionary<std::string, Text>()};
}

void DailyRewardClient::Start(StartDailyRewardResponse response) {
    if (_persistentCache)
        UpdateLocalCache(response);
    _cache.InitializeCache(response);
}

// Saves the tables in the response, and fills in missing ones from the cache.
void DailyRewardClient::UpdateLocalCache(StartDailyRewardResponse& response) {
    const auto tables = std::make_shared<DrCacheUpdateDataDto>(
        response.cacheUpdateData ? *response.cacheUpdateData : DrCacheUpdateDataDto());
    _persistentCache->SaveOrFill("DrPolicy", tables->policies);
    _persistentCache->SaveOrFill("DrFriendBonus", tables->friendBonuses);
    _persistentCache->SaveOrFill("DrDayOfWeek", tables->dayOfWeekData);
    _persistentCache->SaveOrFill("DrSequence", tables->sequenceData);
    _persistentCache->SaveOrFill("RewardTableEntry", tables->rewardTableEntries);
    _persistentCache->SaveCacheHash(response.cacheHash);
    response.cacheUpdateData = tables;
}

ServiceRequest<DontRepairStreakResponse> DailyRewardClient::DontRepairStreak(std::int32_t friendCount) {
    return Call(DontRepairStreakRequest{BuildBase(friendCount)});
}

ServiceRequest<RepairStreakByItemTxResponse> DailyRewardClient::RepairStreakUsingItemTx(
    std::int32_t friendCount) {
    return Call(RepairStreakByItemTxRequest{BuildBase(friendCount)});
}

ServiceRequest<RepairStreakByWatchAdResponse> DailyRewardClient::RepairStreakByWatchAd(
    const Text& purchaseClientType, const Text& wadPayload, std::int32_t friendCount) {
    return CallWithAdvert<RepairStreakByWatchAdRequest>(purchaseClientType, wadPayload, friendCount);
}

ServiceRequest<WatchAdBonusResponse> DailyRewardClient::WatchAdForBonus(const Text& purchaseClientType,
                                                                        const Text& wadPayload,
                                                                        std::int32_t friendCount) {
    return CallWithAdvert<WatchAdBonusRequest>(purchaseClientType, wadPayload, friendCount);
}

}  // namespace bingo
