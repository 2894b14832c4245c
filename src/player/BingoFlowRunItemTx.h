#pragma once
#include <functional>
#include <memory>

#include "foundation/Routine.h"
#include "online/request/ApplicationCode.h"

namespace bingo {

struct ItemTxResponse;

// Tells the services what the player has won and spent without their knowing, so that they judge a purchase
// by what he sees. Ends at once when there is nothing, and otherwise with their answer, good or bad.
Routine<> SendLocalChanges();

// Buys something for what the player owns: one run of a transaction. Shows nothing. It ends when the call has
// left; exactly one of the callbacks, which may be empty, comes later, also when the flow is gone by then.
class BingoFlowRunItemTx {
  public:
    BingoFlowRunItemTx(std::int64_t itemTxId, std::function<void(const ItemTxResponse&)> onCompleted,
                       std::function<void(ApplicationCode)> onFailed)
        : _itemTxId(itemTxId), _onCompleted(std::move(onCompleted)), _onFailed(std::move(onFailed)) {}

    Routine<> Do();
    bool IsPurchaseInProgress() const { return *_isInProgress; }  // until the answer is handled

  private:
    std::int64_t _itemTxId;
    std::function<void(const ItemTxResponse&)> _onCompleted;
    std::function<void(ApplicationCode)> _onFailed;
    std::shared_ptr<bool> _isInProgress = std::make_shared<bool>();  // shared with the call, and with copies
};

}  // namespace bingo
