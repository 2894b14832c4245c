#pragma once
#include <cstdint>
#include <map>

namespace bingo {

// What the player has won and spent without the services knowing, by item. None is 0.
using InventoryDelta = std::map<std::int64_t, std::int64_t>;

// What the player owns, by the ids of item definitions.
class IBingoInventory {
  public:
    virtual ~IBingoInventory() = default;
    virtual std::int64_t GetQuantity(std::int64_t itemDefId) const = 0;
    virtual bool HasQuantity(std::int64_t itemDefId, std::int64_t quantity) const = 0;
    virtual void AddQuantity(std::int64_t itemDefId, std::int64_t quantity) = 0;  // takes them away below 0
    virtual void SetQuantity(std::int64_t itemDefId, std::int64_t quantity) {
        AddQuantity(itemDefId, quantity - GetQuantity(itemDefId));
    }

    // An inventory with no services behind it has nothing to tell them.
    virtual InventoryDelta GetDelta() const { return {}; }
    virtual void ResetDelta() {}                        // they are being told, or will never learn of it
    virtual void ReturnDelta(const InventoryDelta&) {}  // this has not reached them
};

}  // namespace bingo
