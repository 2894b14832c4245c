#pragma once
#include <cstdint>
#include <map>
#include <string>

namespace bingo {

// What the player has won and spent without the services knowing.
struct InventoryDelta {
    std::map<std::int64_t, std::int64_t> Changes;  // by item; none is 0
    std::string Series;                            // a name for all that has changed since the last reset
    std::map<std::int64_t, std::int64_t> Totals;   // of that series, with what they know already
};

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
    virtual void SettleDelta(const InventoryDelta&) {}  // they have booked this; what came since is kept
    virtual void ResetDelta() {}                        // they will never learn of it
};

}  // namespace bingo
