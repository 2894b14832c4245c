#include "online/clients/BnBankedRewardClient.h"

namespace bingo {

BnBankedRewardAddFromMatchRequest BnBankedRewardClient::CreateAddFromMatchRequest(
    const Text& abSegmentId, std::int64_t roomId, std::int32_t cardCount, std::int32_t bonusBingoCount) {
    return {.Ab = abSegmentId, .RoomId = roomId, .CardNumber = cardCount, .BonusBingoCount = bonusBingoCount};
}

ServiceRequest<BnBankedRewardClaimResponse> BnBankedRewardClient::ClaimBankedReward(
    const BnBankedRewardClaimRequest& request) {
    return _factory.Call(request).WithSuccessHandler([this](const BnBankedRewardClaimResponse& response) {
        if (response.Result == BnBankedRewardResult::SUCCESS)
            Apply({response.TxOutput});
    });
}

}  // namespace bingo
