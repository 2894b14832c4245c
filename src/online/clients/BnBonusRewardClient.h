#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/BnBonusReward.h"

namespace bingo {

// The bonus that can be claimed every few hours, and once more for an advert.
class BnBonusRewardClient : public ItemServiceClient {
  public:
    using ItemServiceClient::ItemServiceClient;

    static BnBonusRewardNextScheduledRequest CreateGetNextScheduledRequest(const Text& abSegmentId) {
        return {abSegmentId};
    }
    ServiceRequest<BnBonusRewardScheduledClaimResponse> ClaimScheduledReward();
    ServiceRequest<BnBonusRewardAdWatchClaimResponse> ClaimAdWatchReward(const Text& purchaseClientType,
                                                                         const Text& signedWadPayload);
};

}  // namespace bingo
