#pragma once
#include "foundation/Routine.h"
#include "store/purchase/Transaction.h"

namespace bingo {

// Sets one purchase going, for ServicePurchasing::BeginIap. The outcome of one for diamonds goes to
// OnIapComplete, that of one for money comes from the IapManager.
struct BingoFlowDoIap {
    PurchaseItem Item;
    TransactionHandler OnIapComplete;

    Routine<> Do();
    bool HasStarted = false;  // from then on money or diamonds may be gone

    static Transaction CreateTransaction(const PurchaseItem& item, const ItemTxResponse* response);
};

// Shows the purchases that ended while the player was busy, as soon as no screen is open.
struct BingoFlowPurchaseHandling {
    Routine<> Do();
};

}  // namespace bingo
