#include "store/screen/PopupStore.h"

#include "app/WorldStateKeys.h"
#include "ui/BingoPopup.h"

namespace bingo {

FIELDS(PopupStore, BASE(Popup))

PopupStore& BingoPopup::ShowStore(StoreGroup storeGroup, bool fromInsufficientFunds) {
    BingoService::WorldState->InsertEntry(WorldStateKeys::STORE_SHOW_CONTEXT,
                                          fromInsufficientFunds ? "InsufficientFunds" : "");
    PopupStore* const store = BingoService::Screen->GetScreen<PopupStore>();
    if (!store || !store->IsPushed())
        return Show<PopupStore>([=](PopupStore& popup) { popup.Init(storeGroup); });
    store->SwitchStoreGroup(storeGroup);
    return *store;
}

PopupStore& BingoPopup::ShowDefaultStore() {
    return ShowStore(StoreGroup::Diamonds);
}

void BingoPopup::CloseStore() {
    BingoService::Screen->PopScreen<PopupStore>();
}

PopupStore& BingoPopup::ShowInsufficientFundsFromQuantity(std::int64_t) {
    return ShowStore(StoreGroup::Diamonds, true);
}

PopupStore& BingoPopup::ShowInsufficientFundsFromTx(std::int64_t) {
    return ShowStore(StoreGroup::Diamonds, true);
}

}  // namespace bingo
