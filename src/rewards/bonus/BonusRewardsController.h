#pragma once
#include "foundation/Routine.h"
#include "online/clients/BnBonusRewardClient.h"

namespace bingo {

// The bonus that ripens every few hours. The services say when: each of their answers brings the date, also
// one that refuses.
class BonusRewardsController {
  public:
    explicit BonusRewardsController(BnBonusRewardClient& client) : _client(client) {}

    void Init(const BnBonusRewardNextScheduledResponse* start);  // without one, he may try at once
    Date NextClaimDateUtc() const { return _nextClaimDate; }

    // None when the call has failed. What was granted is in the inventory by then.
    Routine<std::optional<BnBonusRewardScheduledClaimResponse>> ClaimScheduledReward();
    Routine<std::optional<BnBonusRewardAdWatchClaimResponse>> ClaimAdWatchReward(Text wadPayload);

  private:
    BnBonusRewardClient& _client;
    Date _nextClaimDate;
};

}  // namespace bingo
