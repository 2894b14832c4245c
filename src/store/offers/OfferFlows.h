#pragma once
#include "foundation/Routine.h"

namespace bingo {

// What the store shows on arrival at the map: an offer, the purchases completed in the meantime, and the
// announcement of a sale.
struct BingoFlowStoreArrival {
    Routine<> Do();
};

}  // namespace bingo
