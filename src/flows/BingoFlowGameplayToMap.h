#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Back onto the map after a match, through all that the match has made due, to the room that the player
// chose.
struct BingoFlowGameplayToMap {
    std::optional<std::int64_t> Progress;  // of a match that didn't start: it isn't offered again once won
    Routine<> Do();
};

}  // namespace bingo
