#pragma once
#include "foundation/Routine.h"
#include "online/clients/BnBonusRewardClient.h"

namespace bingo {

// The bonus that can be collected every few hours. Every response contains the next date, even a refusal.
class BonusRewardsController {
  public:
    explicit BonusRewardsController(BnBonusRewardClient& client) : _client(client) {}

    void Init(const BnBonusRewardNextScheduledResponse* start);  // if null, the bonus may be claimed at once
    Date NextClaimDateUtc() const { return _nextClaimDate; }

    // Both return nullopt if the request fails. Granted rewards are already in the inventory.
    Routine<std::optional<BnBonusRewardScheduledClaimResponse>> ClaimScheduledReward();
    Routine<std::optional<BnBonusRewardAdWatchClaimResponse>> ClaimAdWatchReward(Text wadPayload);

  private:
    BnBonusRewardClient& _client;
    Date _nextClaimDate;
};

}  // namespace bingo
