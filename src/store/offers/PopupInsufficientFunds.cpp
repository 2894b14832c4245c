#include "store/offers/PopupInsufficientFunds.h"

#include "app/BingoService.h"
#include "app/WorldStateKeys.h"
#include "online/records/BnCommon.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "store/purchase/IapManager.h"

namespace bingo {

FIELDS(PopupInsufficientFunds, BASE(Popup), StoreItemMin, StoreItemLarge)

void PopupInsufficientFunds::SetupFromItemTx(std::int64_t failedPurchaseItemTxId) {
    const auto lines = BingoService::InventoryTools->GetTxParamsByTxId(failedPurchaseItemTxId);
    const auto cost =
        std::ranges::find_if(lines, [](const ItemTxParamDto& line) { return line.inMinQuantity > 0; });
    SetupFromQuantity(cost != lines.end() ? cost->inMinQuantity : 0);
}

void PopupInsufficientFunds::SetupFromQuantity(std::int64_t itemQuantity) {
    BingoService::WorldState->InsertEntry(WorldStateKeys::PURCHASE_POPUP, Object().Name);
    _purchasing = false;
    const std::int64_t owned = BingoService::Inventory->GetQuantity(BnItemDefId::SOFT_CURRENCY);
    const std::int64_t shortfall = itemQuantity > owned ? itemQuantity - owned : 0;

    struct Choice {
        std::string Sku;
        PackFace Face;
    };
    std::vector<Choice> packs;
    for (const PurchaseItem& item :
         BingoService::IapManager->GetAllItemsFromStoreCatalog().value_or(IapManager::Items()))
        if (const auto face =
                item.isVisible ? PackFace::Of(item, *BingoService::InventoryTools) : std::nullopt)
            packs.push_back({item.sku, *face});
    StoreItemMin->Object().SetActive(!packs.empty());
    StoreItemLarge->Object().SetActive(!packs.empty());
    if (packs.empty())
        return;

    const auto show = [this](PackDisplay& place, const Choice& pack) {
        place.Show(pack.Face, [this, sku = pack.Sku] { Buy(sku); });
    };
    const auto last = packs.end() - 1;
    const auto enough = std::ranges::find_if(
        packs, [&](const Choice& pack) { return pack.Face.Grants[0].Quantity > shortfall; });
    show(*StoreItemMin, enough != packs.end() ? *enough : packs.front());
    show(*StoreItemLarge, enough < last ? enough[1] : *last);
}

void PopupInsufficientFunds::Buy(const std::string& sku) {
    if (!std::exchange(_purchasing, true))
        BingoService::IapManager->Purchase(sku, {});
}

}  // namespace bingo
