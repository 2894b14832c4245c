#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Back onto the map after a match, through all that the match has made due, to the room that the player
// chose.
struct BingoFlowGameplayToMap {
    // How many rooms he had won, as he knew, when he chose it. It isn't offered if he has won more meanwhile.
    // None after a room that he has played again.
    std::optional<std::int64_t> Progress;
    Routine<> Do();
};

}  // namespace bingo
