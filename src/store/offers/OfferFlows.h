#pragma once
#include "foundation/Routine.h"

namespace bingo {

// The store's part of an arrival at the map: an offer, the purchases that ended while the game was away, and
// the news of a sale.
struct BingoFlowStoreArrival {
    Routine<> Do();
};

// And of the way back from a match: an offer, and the purchases that ended meanwhile. True after an offer.
struct BingoFlowStoreAfterMatch {
    Routine<bool> Do();
};

}  // namespace bingo
