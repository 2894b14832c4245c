#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Returns to the map after a match, or after one that couldn't start. Shows what is due, and opens the room
// that the player chose.
struct BingoFlowGameplayToMap {
    // The number of rooms won, as this device knew it, including a win in this match. A later room isn't
    // offered if it has been won on another device.
    std::optional<std::int64_t> Progress;
    Routine<> Do();
};

}  // namespace bingo
