#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Turns the tokens that the player has earned by watching adverts into their reward, and shows it. When that
// fails, he keeps them for his next arrival at the map.
struct BingoFlowRedeemToken {
    Routine<bool> Do();  // whether there was a reward
};

}  // namespace bingo
