#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Runs a reward's transaction once at the services, and blocks touches meanwhile. If it fails, returns false
// and shows why. Set `showsError` to false if the player hasn't just asked for the reward.
//
//     if (co_await ClaimReward(BnItemTxId::RewardLikeFacebook))
Routine<bool> ClaimReward(std::int64_t itemTxId, bool showsError = true);

}  // namespace bingo
