#include "online/records/BnBonusReward.h"

#include "foundation/fields/Fields.h"
#include "online/records/Iap.h"

namespace bingo {

FIELDS(BnBonusRewardNextScheduledResponse, NextClaimDate)
FIELDS(BnBonusRewardNextScheduledRequest, Ab)
FIELDS(BnBonusRewardScheduledClaimResponse, Result, TxOutput, NextClaimDate, AdWatchAvailable)
FIELDS(BnBonusRewardScheduledClaimRequest, Ab)
FIELDS(BnBonusRewardAdWatchClaimResponse, Result, TxOutput, NextClaimDate, IAPPurchaseResult)
FIELDS(BnBonusRewardAdWatchClaimRequest, Ab, PurchaseProvider, AdWatchPayload)
FIELDS(BnBonusRewardConfigDto, ab, intervalSeconds, adWatchSeconds, adWatchFrequency, adWatchMultiplier)

}  // namespace bingo
