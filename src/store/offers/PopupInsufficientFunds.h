#pragma once
#include "store/screen/PackDisplay.h"
#include "ui/UIScreen.h"

namespace bingo {

// Two packs for a player short of diamonds: the first that grants more than is missing, and the next. If that
// was the last, it is shown twice; if none is enough, the first and the last are shown. Unused: the game
// opens the store instead.
class PopupInsufficientFunds : public Popup {
  public:
    Ref<PackDisplay> StoreItemMin, StoreItemLarge;

    void SetupFromItemTx(std::int64_t failedPurchaseItemTxId);
    void SetupFromQuantity(std::int64_t itemQuantity);  // the whole price, not the shortfall

  private:
    void OnReturn(UIScreen&) override { Close(); }
    void Buy(const std::string& sku);

    bool _purchasing = false;
};

}  // namespace bingo
