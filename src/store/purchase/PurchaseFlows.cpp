#include "store/purchase/PurchaseFlows.h"

#include "player/BingoFlowRunItemTx.h"
#include "player/BingoOnlineManager.h"
#include "player/InventoryTools.h"
#include "store/purchase/IapManager.h"
#include "store/purchase/ServicePurchasing.h"
#include "ui/FlowTools.h"
#include "ui/ScreenManager.h"

namespace bingo {

Routine<> BingoFlowDoIap::Do() {
    co_await SendLocalChanges();
    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.25);

    HasStarted = true;
    if (!IsItemTxSku(Item.sku)) {
        BingoService::IapManager->Purchase(Item);
        co_return;
    }
    const auto onResponse = [item = Item, onComplete = OnIapComplete](const ItemTxResponse& response) {
        onComplete(CreateTransaction(item, &response));
    };
    const auto onFailure = [item = Item, onComplete = OnIapComplete](ApplicationCode code) {
        Transaction outcome = CreateTransaction(item, nullptr);
        if (IsUnanswered(code))
            outcome.zeltaResult = PurchaseResult::Result::TIMEOUT;  // the purchase may have succeeded
        onComplete(outcome);
    };
    BingoService::Online->RunItemTx(Item.itemTx_id, 1, onResponse, onFailure);
}

// Creates a failed transaction if there is no response, or if it is a refusal.
Transaction BingoFlowDoIap::CreateTransaction(const PurchaseItem& item, const ItemTxResponse* response) {
    const bool isSuccess = response && GetSuccessfulItemTxOutput(response->txOutput.get());
    return {
        .id = item.sku,
        .sku = item.sku,
        .item = std::make_shared<PurchaseItem>(item),
        .result = isSuccess ? Transaction::Result::SUCCESS : Transaction::Result::FAILED,
        .zeltaResult = isSuccess ? PurchaseResult::Result::SUCCESS : PurchaseResult::Result::ITEMTX_FAILED,
        .itemTxOutput = response ? response->txOutput : nullptr};
}

Routine<> BingoFlowPurchaseHandling::Do() {
    Routine<> delay = BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.5);
    while (BingoService::Screen->ScreenCount() > 0 || delay.Advance())
        co_await NextStep();
    co_await BingoService::Purchasing->FinishAndDisplayTransactions();
    co_await NextStep();
}

}  // namespace bingo
