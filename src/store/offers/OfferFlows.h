#pragma once
#include "foundation/Routine.h"

namespace bingo {

// What the store shows on the first arrival at the map after a login: an offer, the outcomes of
// purchases, and the announcement of a sale.
struct BingoFlowStoreArrival {
    Routine<> Do();
};

}  // namespace bingo
