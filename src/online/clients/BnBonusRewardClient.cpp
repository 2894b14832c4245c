#include "online/clients/BnBonusRewardClient.h"

namespace bingo {

ServiceRequest<BnBonusRewardScheduledClaimResponse> BnBonusRewardClient::ClaimScheduledReward() {
    return CallAndApply(BnBonusRewardScheduledClaimRequest{}, &BnBonusRewardScheduledClaimResponse::TxOutput);
}

ServiceRequest<BnBonusRewardAdWatchClaimResponse> BnBonusRewardClient::ClaimAdWatchReward(
    const Text& purchaseClientType, const Text& signedWadPayload) {
    return CallAndApply(BnBonusRewardAdWatchClaimRequest{.PurchaseProvider = purchaseClientType,
                                                         .AdWatchPayload = signedWadPayload},
                        &BnBonusRewardAdWatchClaimResponse::TxOutput);
}

}  // namespace bingo
