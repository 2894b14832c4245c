#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Leads to the map after a login, and shows what is due there.
struct BingoFlowLoginToMap {
    Routine<> Do();
};

// Loads the map and runs BingoFlowLoginToMap, for a new player who has seen only matches so far.
struct BingoFlowDoMap {
    Routine<> Do();
};

// Shows the reward calendar once the map is idle on a new day. Call this in every fixed step.
void BeginNewDay();

}  // namespace bingo
