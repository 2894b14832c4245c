#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Asks for the year of birth, unless it was given at an earlier start.
struct BingoFlowVerifyAge {
    Routine<> Do();
};

}  // namespace bingo
