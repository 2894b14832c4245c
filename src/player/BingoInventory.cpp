#include "player/BingoInventory.h"

#include <algorithm>
#include <stdexcept>

#include "app/EventBus.h"
#include "app/Events.h"
#include "player/InventoryTools.h"

namespace bingo {

std::int64_t BingoInventory::GetQuantity(std::int64_t itemDefId) const {
    if (itemDefId < 0)
        return _virtualInventory.GetQuantity(itemDefId);
    const ItemInstanceDto* const item = _tools.GetItemInstance(itemDefId);
    return item ? item->quantity : 0;
}

bool BingoInventory::HasQuantity(std::int64_t itemDefId, std::int64_t quantity) const {
    return quantity >= 0 && GetQuantity(itemDefId) >= quantity;
}

void BingoInventory::SetQuantity(std::int64_t itemDefId, std::int64_t quantity) {
    if (itemDefId >= 0)
        throw std::logic_error("Only the services can set the quantity of item " + std::to_string(itemDefId));
    _virtualInventory.SetQuantity(itemDefId, quantity);
}

void BingoInventory::AddQuantity(std::int64_t itemDefId, std::int64_t quantity) {
    if (quantity == 0)
        return;
    if (itemDefId < 0)
        return _virtualInventory.AddQuantity(itemDefId, quantity);

    _tools.AddItemInstance(itemDefId);
    ItemInstanceDto* const item = _tools.GetItemInstance(itemDefId);
    if (!item)
        return;  // there is no such item

    const std::int64_t held = std::max(0, item->quantity);
    const std::int64_t change = std::clamp(quantity, -held, INT32_MAX - held);
    _changes.AddQuantity(itemDefId, change);
    item->quantity += int(change);
    _bus.Send(OnInventoryUpdated());
}

InventoryDelta BingoInventory::GetDelta() const {
    InventoryDelta delta;
    for (const std::int64_t itemDefId : _changes.GetItemDefs())
        if (const std::int64_t change = _changes.GetQuantity(itemDefId))
            delta[itemDefId] = change;
    return delta;
}

void BingoInventory::ResetDelta() {
    _changes.Reset();
}

void BingoInventory::ReturnDelta(const InventoryDelta& changes) {
    for (const auto& [itemDefId, change] : changes)
        _changes.AddQuantity(itemDefId, change);
}

}  // namespace bingo
