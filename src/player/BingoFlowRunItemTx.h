#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "foundation/Routine.h"
#include "online/request/ApplicationCode.h"

namespace bingo {

struct ItemTxResponse;

// Sends the inventory's local changes to the services, so that they judge a purchase by what the player sees.
// Ends at once if there are none, otherwise with the response or a failure.
Routine<> SendLocalChanges();

// A purchase with the player's items: one run of a transaction, without UI. The flow ends once the request is
// queued. From then on exactly one of the callbacks follows, even if the flow is gone. Both may be empty.
// With `progress`, the services refuse if theirs differs: see XProgress.
class BingoFlowRunItemTx {
  public:
    BingoFlowRunItemTx(std::int64_t itemTxId, std::function<void(const ItemTxResponse&)> onCompleted,
                       std::function<void(ApplicationCode)> onFailed,
                       std::optional<std::int64_t> progress = {})
        : _itemTxId(itemTxId),
          _onCompleted(std::move(onCompleted)),
          _onFailed(std::move(onFailed)),
          _progress(progress) {}

    Routine<> Do();
    bool IsPurchaseInProgress() const { return *_isInProgress; }  // until the response or failure is handled

  private:
    std::int64_t _itemTxId;
    std::function<void(const ItemTxResponse&)> _onCompleted;
    std::function<void(ApplicationCode)> _onFailed;
    std::optional<std::int64_t> _progress;
    std::shared_ptr<bool> _isInProgress = std::make_shared<bool>();  // shared with the call, and with copies
};

}  // namespace bingo
