#pragma once
#include "foundation/Routine.h"

namespace bingo {

// The last flow of a login: home for who has played before, and straight into a first match for who has not.
struct BingoFlowBootstrap {
    Routine<> Do();
};

}  // namespace bingo
