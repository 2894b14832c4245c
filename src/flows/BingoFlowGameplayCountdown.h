#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Counts down aloud to the first ball: three, two, one.
struct BingoFlowGameplayCountdown {
    double Delay = 1;  // seconds before each number
    int Count = 3;
    Routine<> Do();
};

}  // namespace bingo
