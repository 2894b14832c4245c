#include "collection/wheel/SpinPrices.h"

#include "app/settings/IConfigProvider.h"
#include "foundation/Log.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"

namespace bingo {

SpinPrices SpinPrices::Read(const IConfigProvider& config, const InventoryTools& tools) {
    const auto read = [&](const char* key, std::int64_t missing) {
        const std::int64_t itemTxId = config.QueryAsJson(key, missing);
        const std::optional<ItemTxParamDto> cost = tools.GetUsedItemTxParamByTxId(itemTxId);
        if (!cost)
            LogWarning(
                fmt::format("{} is transaction {}, which has no cost; no spin is sold by it", key, itemTxId));
        return cost;
    };
    return {.Primary = read(TX_ITEM_PRIMARY, BnItemTxId::BuySpinSpins),
            .Locked = read(TX_ITEM_LOCKED, BnItemTxId::BuySpinDiamondsCharacterLost),
            .Secondary = read(TX_ITEM_SECONDARY, BnItemTxId::BuySpinDiamondsCharacterFound)};
}

std::optional<ItemTxParamDto> SpinPrices::Choose(CharacterState state, const IBingoInventory& inventory,
                                                 const std::optional<ItemTxParamDto>& unpaid) const {
    const auto canPay = [&](const std::optional<ItemTxParamDto>& cost) {
        return cost && GetQuantityLeft(inventory, cost->in_ItemDef_id, unpaid) >= -cost->outChangeQuantity;
    };
    if (canPay(Primary))
        return Primary;
    return state == CharacterState::Lost && canPay(Locked) ? Locked : Secondary;
}

std::int64_t SpinPrices::GetQuantityLeft(const IBingoInventory& inventory, std::int64_t itemDefId,
                                         const std::optional<ItemTxParamDto>& unpaid) {
    return inventory.GetQuantity(itemDefId) +
           (unpaid && unpaid->in_ItemDef_id == itemDefId ? unpaid->outChangeQuantity : 0);
}

}  // namespace bingo
