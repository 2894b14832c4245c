#pragma once
#include <cstdint>

#include "foundation/Routine.h"

namespace bingo {

// The last flow of a login: onto the map if the player has played before, else straight into a first match.
struct BingoFlowBootstrap {
    static constexpr auto HasPlayedKey = "bingo.hasPlayed";  // a preference, from the start of a match on

    Routine<> Do();

    // For developers: the next login leads to the first ball of this match instead.
    static void SetTrialMatch(std::int64_t roomId, int cardNumber);
};

}  // namespace bingo
