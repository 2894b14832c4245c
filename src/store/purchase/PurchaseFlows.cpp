#include "store/purchase/PurchaseFlows.h"

#include "player/BingoFlowRunItemTx.h"
#include "player/BingoOnlineManager.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "store/purchase/IapManager.h"
#include "store/purchase/ServicePurchasing.h"
#include "ui/FlowTools.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

std::int64_t CountGoods(const PurchaseItem& item) {
    const auto goods = BingoService::InventoryTools->GetEarnedItemTxParamByTxId(item.itemTx_id);
    return goods ? BingoService::Inventory->GetQuantity(goods->in_ItemDef_id) : 0;
}

// The services may have sold it all the same. His items tell, if they can be read before long.
Routine<> FindOutOutcome(PurchaseItem item, std::int64_t goodsBefore, TransactionHandler onComplete) {
    Routine<bool> reading = ReadBalancesAgain();
    Routine<> patience = BingoFlowTools::Wait(5);
    while (reading.Advance() && patience.Advance())
        co_await NextStep();

    Transaction outcome = BingoFlowDoIap::CreateTransaction(item, nullptr);
    if (reading.Advance() || !reading.Result() || !BingoService::Inventory->GetDelta().empty()) {
        outcome.zeltaResult = PurchaseResult::Result::TIMEOUT;
    } else if (CountGoods(item) > goodsBefore) {
        outcome.result = Transaction::Result::SUCCESS;
        outcome.zeltaResult = PurchaseResult::Result::SUCCESS;
    }
    onComplete(outcome);
}

}  // namespace

Routine<> BingoFlowDoIap::Do() {
    co_await SendLocalChanges();
    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 0.25);

    HasStarted = true;
    if (!IsItemTxSku(Item.sku)) {
        BingoService::IapManager->Purchase(Item);
        co_return;
    }
    const auto onAnswer = [item = Item, onComplete = OnIapComplete](const ItemTxResponse& response) {
        onComplete(CreateTransaction(item, &response));
    };
    // In no flow, as those may be stopped: the purchase must come to its end.
    const auto onFailure = [item = Item, goods = CountGoods(Item),
                            onComplete = OnIapComplete](ApplicationCode) {
        BingoService::Async->Enqueue(std::bind_front(FindOutOutcome, item, goods, onComplete));
    };
    BingoService::Online->RunItemTx(Item.itemTx_id, 1, onAnswer, onFailure);
}

// An answer may also be a refusal.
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
