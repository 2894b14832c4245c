#pragma once
#include <cstdint>
#include <map>

namespace bingo {

// Changes of quantities that the services don't know yet, by item.
using InventoryDelta = std::map<std::int64_t, std::int64_t>;

// What the player owns, by the ids of item definitions.
class IBingoInventory {
  public:
    virtual ~IBingoInventory() = default;
    virtual std::int64_t GetQuantity(std::int64_t itemDefId) const = 0;
    virtual bool HasQuantity(std::int64_t itemDefId, std::int64_t quantity) const = 0;
    virtual void AddQuantity(std::int64_t itemDefId, std::int64_t quantity) = 0;  // removes items if negative
    virtual void SetQuantity(std::int64_t itemDefId, std::int64_t quantity) {
        AddQuantity(itemDefId, quantity - GetQuantity(itemDefId));
    }

    // Changes for the services, never 0. An inventory without services has none.
    virtual InventoryDelta GetDelta() const { return {}; }
    virtual void ResetDelta() {}                        // call this when the changes are sent, or dropped
    virtual void ReturnDelta(const InventoryDelta&) {}  // call this if the changes were refused or lost
};

}  // namespace bingo
