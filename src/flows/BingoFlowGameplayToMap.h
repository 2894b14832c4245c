#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Back onto the map after a match, through all that the match has made due, to the room that the player
// chose.
struct BingoFlowGameplayToMap {
    // How many rooms he had won, as he knew, when he chose it: a later one isn't offered if he has won it on
    // another device.
    std::optional<std::int64_t> Progress;
    Routine<> Do();
};

}  // namespace bingo
