#pragma once
#include "foundation/Routine.h"

namespace bingo {

// The store's part of an arrival at the map: an offer, the purchases that ended while the game was away, and
// the news of a sale.
struct BingoFlowStoreArrival {
    Routine<> Do();
};

}  // namespace bingo
