#pragma once
#include "online/records/ItemTx.h"
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

struct PurchaseResult;

// A bonus that can be claimed repeatedly, each time from a certain date.

TEXTS(BnBonusRewardClaimResult, REWARD_CLAIM_SUCCESS, REWARD_CLAIM_UNKNOWN_ERROR,
      REWARD_CLAIM_FAILURE_NO_REWARD, REWARD_CLAIM_FAILURE_NOT_AVAILABLE,
      REWARD_CLAIM_FAILURE_INVALID_LAST_CLAIM, REWARD_CLAIM_FAILURE_INVALID_AD_WATCH);

struct BnBonusRewardNextScheduledResponse {
    Date NextClaimDate;
};
struct BnBonusRewardNextScheduledRequest {
    using Route = Post<"/bnBonusRewardNextScheduled", BnBonusRewardNextScheduledResponse>;
    Text Ab;
};

struct BnBonusRewardScheduledClaimResponse {
    Text Result;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
    Date NextClaimDate;
    bool AdWatchAvailable = false;  // the bonus can be claimed once more for an advert
};
struct BnBonusRewardScheduledClaimRequest {
    using Route = Post<"/bnBonusRewardScheduledClaim", BnBonusRewardScheduledClaimResponse>;
    Text Ab;
};

struct BnBonusRewardAdWatchClaimResponse {
    Text Result;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
    Date NextClaimDate;
    std::shared_ptr<PurchaseResult> IAPPurchaseResult;
};
struct BnBonusRewardAdWatchClaimRequest {
    using Route = Post<"/bnBonusRewardAdWatchClaim", BnBonusRewardAdWatchClaimResponse>;
    Text Ab;
    Text PurchaseProvider;  // a PurchaseClientType
    Text AdWatchPayload;    // signed by SignAdClaim
};

struct BnBonusRewardConfigDto {
    Text ab;
    std::int32_t intervalSeconds = 0;
    std::int32_t adWatchSeconds = 0;
    std::int32_t adWatchFrequency = 0;
    float adWatchMultiplier = 0;
};

}  // namespace bingo
