#pragma once
#include <ranges>

#include "player/IBingoInventory.h"

namespace bingo {

// A plain table of quantities, which may also be negative.
class BasicInventory : public IBingoInventory {
  public:
    std::int64_t GetQuantity(std::int64_t itemDefId) const override {
        const auto found = _items.find(itemDefId);
        return found != _items.end() ? found->second : 0;
    }
    bool HasQuantity(std::int64_t itemDefId, std::int64_t quantity) const override {
        return GetQuantity(itemDefId) >= quantity;
    }
    void AddQuantity(std::int64_t itemDefId, std::int64_t quantity) override {
        _items[itemDefId] += quantity;
    }

    bool HasItem(std::int64_t itemDefId) const { return _items.contains(itemDefId); }  // even at 0
    auto GetItemDefs() const { return std::views::keys(_items); }
    void Reset() { _items.clear(); }

  private:
    std::map<std::int64_t, std::int64_t> _items;
};

}  // namespace bingo
