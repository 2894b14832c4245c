#include "rewards/bonus/BonusRewardsController.h"

#include "online/clients/IapClient.h"
#include "rewards/RewardCalls.h"

namespace bingo {

void BonusRewardsController::Init(const BnBonusRewardNextScheduledResponse* start) {
    _nextClaimDate = start ? start->NextClaimDate : FirstDate;
}

Routine<std::optional<BnBonusRewardScheduledClaimResponse>> BonusRewardsController::ClaimScheduledReward() {
    const auto response = co_await AwaitResponse(_client.ClaimScheduledReward());
    if (!response || response->Result.empty())  // without a result, the response isn't from this service
        co_return std::nullopt;
    _nextClaimDate = response->NextClaimDate;
    co_return response;
}

Routine<std::optional<BnBonusRewardAdWatchClaimResponse>> BonusRewardsController::ClaimAdWatchReward(
    Text wadPayload) {
    IapClient& purchases = *BingoService::Online->Client.IapClient;
    const auto response = co_await AwaitResponse(_client.ClaimAdWatchReward(
        AdPurchaseProvider, purchases.SignWatchAdPayload(AdPurchaseProvider, wadPayload)));
    if (!response || response->Result.empty())
        co_return std::nullopt;
    _nextClaimDate = response->NextClaimDate;
    if (response->IAPPurchaseResult)
        purchases.UpdateUntrustedInfo(*response->IAPPurchaseResult);
    co_return response;
}

}  // namespace bingo
