#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Runs the transaction of a reward at the services, once, and keeps touches out meanwhile. On false the
// player has been shown why.
//
//     if (co_await ClaimReward(BnItemTxId::RewardLikeFacebook))
Routine<bool> ClaimReward(std::int64_t itemTxId);

}  // namespace bingo
