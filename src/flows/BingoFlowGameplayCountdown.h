#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Three, two, one.
struct BingoFlowGameplayCountdown {
    double Delay = 1;  // seconds before each number
    int Count = 3;
    Routine<> Do();
};

}  // namespace bingo
