#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Back onto the map after a match, through all that the match has made due, to the room that the player
// chose.
struct BingoFlowGameplayToMap {
    Routine<> Do();
};

}  // namespace bingo
