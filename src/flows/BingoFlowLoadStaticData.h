#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Fetches the tables that complete those of the services: all of them or none.
struct BingoFlowLoadStaticData {
    Routine<bool> Do();  // false when the game can't go on
};

}  // namespace bingo
