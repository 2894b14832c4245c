#include "rewards/bonus/BonusRewardsController.h"

#include "online/clients/IapClient.h"
#include "rewards/RewardCalls.h"

namespace bingo {

void BonusRewardsController::Init(const BnBonusRewardNextScheduledResponse* start) {
    _nextClaimDate = start ? start->NextClaimDate : FirstDate;
}

Routine<std::optional<BnBonusRewardScheduledClaimResponse>> BonusRewardsController::ClaimScheduledReward() {
    const auto answer = co_await AwaitAnswer(_client.ClaimScheduledReward());
    if (!answer || answer->Result.empty())  // without a result, the response isn't from this service
        co_return std::nullopt;
    _nextClaimDate = answer->NextClaimDate;
    co_return answer;
}

Routine<std::optional<BnBonusRewardAdWatchClaimResponse>> BonusRewardsController::ClaimAdWatchReward(
    Text wadPayload) {
    IapClient& purchases = *BingoService::Online->Client.IapClient;
    const auto answer = co_await AwaitAnswer(_client.ClaimAdWatchReward(
        AdPurchaseProvider, purchases.SignWatchAdPayload(AdPurchaseProvider, wadPayload)));
    if (!answer || answer->Result.empty())
        co_return std::nullopt;
    _nextClaimDate = answer->NextClaimDate;
    if (answer->IAPPurchaseResult)
        purchases.UpdateUntrustedInfo(*answer->IAPPurchaseResult);
    co_return answer;
}

}  // namespace bingo
