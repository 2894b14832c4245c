#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Plays the sounds of a countdown: three, two, then one together with "go".
struct BingoFlowGameplayCountdown {
    double Delay = 1;  // seconds before each number
    int Count = 3;
    Routine<> Do();
};

}  // namespace bingo
