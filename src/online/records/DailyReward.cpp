#include "online/records/DailyReward.h"

#include "foundation/fields/Fields.h"
#include "online/records/Iap.h"

namespace bingo {

FIELDS(DrPolicyDto, id, name, missedDayCostSeq, resetTo_drSequence_id, sequenceResetType, canStreakBreak,
       weeklyDayOfWeekStart)
FIELDS(DrSequenceDto, policy_id, id, streakSequence, reward_itemTx_id, repairStreak_itemTx_id,
       repairStreakWatchAd, watchAdBonus_itemTx_id, watchAdBonusItemTxRunCount, rewardTable_id, meta,
       cmsImageName)
FIELDS(DrDayOfWeekDto, policy_id, extraCollections, dayOfWeek, minHoursToNextLogin, rewardTable_id, itemTx_id)
FIELDS(DrFriendBonusDto, policy_id, minFriends, maxFriends, itemTx_id)
FIELDS(DrCacheUpdateDataDto, sequenceData, friendBonuses, dayOfWeekData, policies, rewardTableEntries)
FIELDS(DrDataDto, sequenceData, friendBonuses, dayOfWeekData, policy, rewardTableEntries)
FIELDS(DrUserStateDto, policy_id, user_id, drDayOfWeek_id, extraCollectionCount, drSequence_id, loginSequence,
       prevLoginSequence, collectionTimeLocal, collectionTimeUTC, watchadCount)
FIELDS(DailyRewardStatus, canCollectReward, nextLoginSequence)
FIELDS(ObfuscatedFriendCount, crc, payload, signature)
FIELDS(DailyRewardBaseRequest, loginLocalTime, friendCount)
FIELDS(DailyRewardBaseResponse, result, currentUserState, txOutputs, drRewardTableEntryId)
FIELDS(StartDailyRewardResponse, BASE(DailyRewardBaseResponse), policyName, cacheUpdateData, cacheHash,
       dayOfWeekRewardTableEntryId)
FIELDS(StartDailyRewardRequest, BASE(DailyRewardBaseRequest), policyName, cacheHash)
FIELDS(RepairStreakByItemTxResponse, BASE(DailyRewardBaseResponse))
FIELDS(RepairStreakByItemTxRequest, BASE(DailyRewardBaseRequest))
FIELDS(RepairStreakByWatchAdResponse, BASE(DailyRewardBaseResponse), purchase)
FIELDS(RepairStreakByWatchAdRequest, BASE(DailyRewardBaseRequest), provider, wadPayload)
FIELDS(DontRepairStreakResponse, BASE(DailyRewardBaseResponse))
FIELDS(DontRepairStreakRequest, BASE(DailyRewardBaseRequest))
FIELDS(WatchAdBonusResponse, BASE(DailyRewardBaseResponse), purchase)
FIELDS(WatchAdBonusRequest, BASE(DailyRewardBaseRequest), provider, wadPayload)

}  // namespace bingo
