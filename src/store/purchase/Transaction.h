#pragma once
#include "store/purchase/PurchaseItem.h"

namespace bingo {

// UNKNOWN: paid, but not yet settled by the services.
ENUM(TransactionResult, UNKNOWN, SUCCESS, REJECTED, CANCELLED, FAILED)

// A purchase and its outcome.
struct Transaction {
    using Result = TransactionResult;

    Text id = "";   // the game's id of the product, not of the purchase
    Text sku = "";  // the id in the platform's store, which may differ; for the services
    float price = 0;
    Text currency = "";
    std::shared_ptr<PurchaseItem> item;  // null if the product is unknown
    Result result = Result::UNKNOWN;
    Text zeltaResult = PurchaseResult::Result::NONE;  // the result in the terms of the services
    std::shared_ptr<ItemTxResponse::TxOutputDto> itemTxOutput =
        std::make_shared<ItemTxResponse::TxOutputDto>();
    Text receipt = "";
    std::shared_ptr<PurchaseResult> purchaseResult;
    Text cookie = "";
    std::uint32_t sequence = UINT32_MAX;
    std::uint32_t numberOfTimesIssued = UINT32_MAX;

    // None of these is a success, but the player has paid, or may have, and must not be asked to try again.
    bool IsStillToArrive() const { return result == Result::UNKNOWN; }
    bool HasArrivedBefore() const { return zeltaResult == PurchaseResult::Result::PREVIOUSLY_REDEEMED; }
    bool HasArrivedElsewhere() const {  // in another account
        return zeltaResult == PurchaseResult::Result::USED_BY_ANOTHER_USER;
    }
    // Only for purchases in diamonds: no response was received, so the purchase may have succeeded.
    bool IsInDoubt() const {
        return result == Result::FAILED && zeltaResult == PurchaseResult::Result::TIMEOUT;
    }
};

using TransactionHandler = std::function<void(const Transaction& transaction)>;

}  // namespace bingo
