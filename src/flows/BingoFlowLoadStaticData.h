#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Loads the tables that supplement the static data of the services. All of them are required.
struct BingoFlowLoadStaticData {
    Routine<bool> Do();  // false after an error: the player can only quit
};

}  // namespace bingo
