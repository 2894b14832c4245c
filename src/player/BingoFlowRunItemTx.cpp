#include "player/BingoFlowRunItemTx.h"

#include "app/BingoService.h"
#include "foundation/Guard.h"
#include "player/BingoOnlineManager.h"
#include "player/IBingoInventory.h"

namespace bingo {

Routine<> SendLocalChanges() {
    if (!BingoService::Inventory->GetDelta().empty())
        co_await BingoService::Online->ItemInstanceDelta();
}

Routine<> BingoFlowRunItemTx::Do() {
    *_isInProgress = true;
    co_await SendLocalChanges();

    const auto endingWith = [this](auto callback) {
        return [callback, isInProgress = _isInProgress](const auto& outcome) {
            if (callback)
                Guard([&] { callback(outcome); });
            *isInProgress = false;
        };
    };
    BingoService::Online->RunItemTx(_itemTxId, 1, endingWith(_onCompleted), endingWith(_onFailed), _progress);
}

}  // namespace bingo
