#pragma once
#include "online/records/ItemTx.h"
#include "online/records/RewardTable.h"
#include "online/request/Route.h"

namespace bingo {

struct PurchaseResult;

// The reward for coming back each day. A policy defines the rewards for the days of a streak.

ENUM(DailyRewardResult, Success, Success_StreakNotBroken, Failed_StartSystem, Failed_AlreadyClaimed,
     Failed_BrokenStreak, Failed_NoRewardForDay, Failed_RepairWithItemTx, Failed_RepairByItemTxNotDefined,
     Failed_Unhandled_Purchase_Failure, Failed_RepairStreakWithAd_NoSequenceDef,
     Failed_RepairStreakWithAd_ReachedLimit, Failed_RepairStreakWithAd_InvalidToken,
     Failed_RepairStreakWithAd_NotAllowed, Failed_WatchAdBonus_AlreadyCollected,
     Failed_WatchAdBonus_NoSequenceDef, Failed_WatchAdBonus_NoSeqDefId, Failed_WatchAdBonus_InvalidToken,
     Failed_WatchAdBonus_BrokenStreak, Failed_WatchAdBonus_NoRewardDefined)

// The tables of the daily rewards, as the services send them.

struct DrPolicyDto {
    std::int64_t id = 0;
    Text name;
    std::int32_t missedDayCostSeq = 0;
    std::optional<std::int64_t> resetTo_drSequence_id;
    Text sequenceResetType;
    bool canStreakBreak = false;
    std::int32_t weeklyDayOfWeekStart = 0;
};
struct DrSequenceDto {
    std::int64_t policy_id = 0;
    std::int64_t id = 0;
    std::int32_t streakSequence = 0;  // the day of the streak
    std::optional<std::int64_t> reward_itemTx_id;
    std::optional<std::int64_t> repairStreak_itemTx_id;
    bool repairStreakWatchAd = false;
    std::optional<std::int64_t> watchAdBonus_itemTx_id;
    std::optional<std::int64_t> watchAdBonusItemTxRunCount;
    std::optional<std::int64_t> rewardTable_id;
    Text meta;
    Text cmsImageName;
};
struct DrDayOfWeekDto {
    std::int64_t policy_id = 0;
    std::int32_t extraCollections = 0;
    std::int32_t dayOfWeek = 0;
    std::int32_t minHoursToNextLogin = 0;
    std::optional<std::int64_t> rewardTable_id;
    std::optional<std::int64_t> itemTx_id;
};
struct DrFriendBonusDto {
    std::int64_t policy_id = 0;
    std::int32_t minFriends = 0;
    std::int32_t maxFriends = 0;
    std::int64_t itemTx_id = 0;
};
// New tables for the game's copy. Absent ones are unchanged, but each start needs `policies`, unless a
// ClientCache keeps them.
struct DrCacheUpdateDataDto {
    List<DrSequenceDto> sequenceData;
    List<DrFriendBonusDto> friendBonuses;
    List<DrDayOfWeekDto> dayOfWeekData;
    List<DrPolicyDto> policies;
    List<RewardTableEntryDto> rewardTableEntries;
};
struct DrDataDto {
    List<DrSequenceDto> sequenceData;
    List<DrFriendBonusDto> friendBonuses;
    List<DrDayOfWeekDto> dayOfWeekData;
    std::shared_ptr<DrPolicyDto> policy;
    List<RewardTableEntryDto> rewardTableEntries;
};

struct DrUserStateDto {
    std::int64_t policy_id = 0;
    std::int64_t user_id = 0;
    std::optional<std::int64_t> drDayOfWeek_id;
    std::int32_t extraCollectionCount = 0;
    std::int64_t drSequence_id = 0;
    std::int32_t loginSequence = 0;  // the day of the streak
    std::int32_t prevLoginSequence = 0;
    Date collectionTimeLocal;
    Date collectionTimeUTC;
    std::int32_t watchadCount = 0;
};
struct DailyRewardStatus {
    bool canCollectReward = false;
    std::int32_t nextLoginSequence = 0;
};

// Shared by all requests.

struct ObfuscatedFriendCount {
    std::uint32_t crc = 0;        // a mask
    std::uint32_t payload = 0;    // the count XOR the mask
    std::uint64_t signature = 0;  // the mask in the upper half, the payload in the lower
};
struct DailyRewardBaseRequest {
    Date loginLocalTime;  // UTC, despite its name
    std::shared_ptr<ObfuscatedFriendCount> friendCount;
};
struct DailyRewardBaseResponse {
    DailyRewardResult result = DailyRewardResult::Success;
    std::shared_ptr<DrUserStateDto> currentUserState;
    List<ItemTxResponse::TxOutputDto> txOutputs;
    std::optional<std::int64_t> drRewardTableEntryId;  // the reward drawn for the day
};

struct StartDailyRewardResponse : DailyRewardBaseResponse {
    Text policyName;
    std::shared_ptr<DrCacheUpdateDataDto> cacheUpdateData;
    Map<std::string, Text> cacheHash;
    std::optional<std::int64_t> dayOfWeekRewardTableEntryId;
};
struct StartDailyRewardRequest : DailyRewardBaseRequest {
    using Route = Post<"/startDailyRewards", StartDailyRewardResponse>;
    Text policyName;
    Map<std::string, Text> cacheHash;
};

struct RepairStreakByItemTxResponse : DailyRewardBaseResponse {};
struct RepairStreakByItemTxRequest : DailyRewardBaseRequest {
    using Route = Post<"/repairStreakItemTx", RepairStreakByItemTxResponse>;
};

struct RepairStreakByWatchAdResponse : DailyRewardBaseResponse {
    std::shared_ptr<PurchaseResult> purchase;
};
struct RepairStreakByWatchAdRequest : DailyRewardBaseRequest {
    using Route = Post<"/repairStreakWatchAd", RepairStreakByWatchAdResponse>;
    Text provider;    // a PurchaseClientType
    Text wadPayload;  // signed by SignAdClaim
};

struct DontRepairStreakResponse : DailyRewardBaseResponse {};
struct DontRepairStreakRequest : DailyRewardBaseRequest {
    using Route = Post<"/drDontRepairStreak", DontRepairStreakResponse>;
};

struct WatchAdBonusResponse : DailyRewardBaseResponse {
    std::shared_ptr<PurchaseResult> purchase;
};
struct WatchAdBonusRequest : DailyRewardBaseRequest {
    using Route = Post<"/drWatchAdBonus", WatchAdBonusResponse>;
    Text provider;
    Text wadPayload;
};

}  // namespace bingo
