#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/BnBankedReward.h"

namespace bingo {

// The bank that fills with the matches of the story.
class BnBankedRewardClient : public ItemServiceClient {
  public:
    using ItemServiceClient::ItemServiceClient;

    static BnBankedRewardSyncRequest CreateSyncRequest(const Text& abSegmentId) { return {abSegmentId}; }
    static BnBankedRewardAddFromMatchRequest CreateAddFromMatchRequest(const Text& abSegmentId,
                                                                       std::int64_t roomId,
                                                                       std::int32_t cardCount,
                                                                       std::int32_t bonusBingoCount);

    static BnBankedRewardClaimRequest CreateClaimRequest(const Text& abSegmentId) { return {abSegmentId}; }
    // Unlike other clients, doesn't apply the output of a refusal.
    ServiceRequest<BnBankedRewardClaimResponse> ClaimBankedReward(const BnBankedRewardClaimRequest& request);
};

}  // namespace bingo
