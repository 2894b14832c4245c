#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Back in the garden, where the player finds the popup of the room that comes next.
struct BingoFlowHome {
    Routine<> Do();
};

}  // namespace bingo
