#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Exchanges the tokens earned by watching adverts for their reward, and shows it. If that fails, it tries
// again some minutes later: the tokens are kept, unless only the response was lost.
struct BingoFlowRedeemToken {
    Routine<bool> Do();  // returns whether a reward was shown
};

}  // namespace bingo
