#pragma once
#include <cstdint>

#include "foundation/Routine.h"

namespace bingo {

// The last flow of a login: leads to the map, or a new player straight into the first match.
struct BingoFlowBootstrap {
    // A preference, set when the player enters a room of the story.
    static constexpr auto HasPlayedKey = "bingo.hasPlayed";

    Routine<> Do();

    // For developers: the next login leads straight to the first ball of this match.
    static void SetTrialMatch(std::int64_t roomId, int cardNumber);
};

}  // namespace bingo
