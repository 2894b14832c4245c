#pragma once
#include "store/screen/PackDisplay.h"
#include "ui/UIScreen.h"

namespace bingo {

// Two packs for a player who is short of diamonds: the first that covers what he lacks, and the next.
class PopupInsufficientFunds : public Popup {
  public:
    Ref<PackDisplay> StoreItemMin, StoreItemLarge;

    void SetupFromItemTx(std::int64_t failedPurchaseItemTxId);
    void SetupFromQuantity(std::int64_t itemQuantity);  // that he needs in all

  private:
    void OnReturn(UIScreen&) override { Close(); }
    void Buy(const std::string& sku);

    bool _purchasing = false;
};

}  // namespace bingo
