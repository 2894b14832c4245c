#pragma once
#include "foundation/Routine.h"
#include "store/purchase/Transaction.h"

namespace bingo {

// Starts a purchase, for ServicePurchasing::BeginIap. Reports the outcome to OnIapComplete if it is paid in
// diamonds; otherwise IapManager does.
struct BingoFlowDoIap {
    PurchaseItem Item;
    TransactionHandler OnIapComplete;

    Routine<> Do();
    bool HasStarted = false;  // if true, money or diamonds may have been spent

    static Transaction CreateTransaction(const PurchaseItem& item, const ItemTxResponse* response);
};

// Shows the purchases that ended while the player was busy, as soon as no screen is open.
struct BingoFlowPurchaseHandling {
    Routine<> Do();
};

}  // namespace bingo
