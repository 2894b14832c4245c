#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Runs the transaction of a reward at the services, once, and keeps touches out meanwhile. On false the
// player has been shown why, unless he has done nothing for it just now.
//
//     if (co_await ClaimReward(BnItemTxId::RewardLikeFacebook))
Routine<bool> ClaimReward(std::int64_t itemTxId, bool tellsWhy = true);

}  // namespace bingo
