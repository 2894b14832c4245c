#pragma once
#include "player/BasicInventory.h"

namespace bingo {

class EventBus;
class InventoryTools;

// The player's inventory, as last received from the services. A change made here counts at once, and stays in
// GetDelta until ResetDelta. Items with a negative id exist only in the game.
class BingoInventory : public IBingoInventory {
  public:
    BingoInventory(InventoryTools& tools, const EventBus& bus) : _tools(tools), _bus(bus) {}

    std::int64_t GetQuantity(std::int64_t itemDefId) const override;
    bool HasQuantity(std::int64_t itemDefId, std::int64_t quantity) const override;
    void SetQuantity(std::int64_t itemDefId,
                     std::int64_t quantity) override;  // throws unless the id is negative
    // Takes no more than is held, unless the id is negative.
    void AddQuantity(std::int64_t itemDefId, std::int64_t quantity) override;

    InventoryDelta GetDelta() const override;
    void ResetDelta() override;
    void ReturnDelta(const InventoryDelta& changes) override;

  private:
    InventoryTools& _tools;
    const EventBus& _bus;
    BasicInventory _virtualInventory;
    BasicInventory _changes;
};

}  // namespace bingo
