#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Loads the tables that supplement the static data of the services. Their bundles are required, but a table
// that isn't found is skipped.
struct BingoFlowLoadStaticData {
    Routine<bool> Do();  // false after an error: the player can only quit
};

}  // namespace bingo
