#pragma once
#include "ui/Navigation.h"
#include "ui/UIScreen.h"

namespace bingo {

// The stall: diamonds for money, and treats for diamonds.
class PopupStore : public Popup {
  public:
    void Init(StoreGroup storeGroup) { _pendingGroup = storeGroup; }
    void SwitchStoreGroup(StoreGroup storeGroup) { _pendingGroup = storeGroup; }

  private:
    StoreGroup _pendingGroup = StoreGroup::Invalid;
};

namespace BingoPopup {

// One that is open only changes its group.
PopupStore& ShowStore(StoreGroup storeGroup, bool fromInsufficientFunds = false);
PopupStore& ShowDefaultStore();
void CloseStore();  // if it is on top

// The player can't pay for something: both lead to the diamonds, whatever is missing.
PopupStore& ShowInsufficientFundsFromQuantity(std::int64_t minQuantity);
PopupStore& ShowInsufficientFundsFromTx(std::int64_t itemTxId);

}  // namespace BingoPopup
}  // namespace bingo
