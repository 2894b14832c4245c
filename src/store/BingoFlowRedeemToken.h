#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Exchanges the tokens earned by watching adverts for their reward, and shows it. If that fails, the tokens
// are kept for the next attempt.
struct BingoFlowRedeemToken {
    Routine<bool> Do();  // whether there was a reward
};

}  // namespace bingo
