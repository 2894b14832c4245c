#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Onto the map after a login, and through all that has become due while the player was away.
struct BingoFlowLoginToMap {
    Routine<> Do();
};

// The same for a newcomer, who has come to his first matches without seeing the map.
struct BingoFlowDoMap {
    Routine<> Do();
};

// Brings the calendar once he rests on the map on a new day, wherever that has begun. For every fixed step.
void BeginNewDay();

}  // namespace bingo
