#pragma once
#include <map>

#include "player/IBingoInventory.h"

namespace bingo {

// A plain table of what is owned.
class BasicInventory : public IBingoInventory {
  public:
    std::int64_t GetQuantity(std::int64_t itemDefId) const override {
        const auto found = _items.find(itemDefId);
        return found != _items.end() ? found->second : 0;
    }
    bool HasQuantity(std::int64_t itemDefId, std::int64_t quantity) const override {
        return GetQuantity(itemDefId) >= quantity;
    }
    void SetQuantity(std::int64_t itemDefId, std::int64_t quantity) { _items[itemDefId] = quantity; }
    void AddQuantity(std::int64_t itemDefId, std::int64_t quantity) override {
        _items[itemDefId] += quantity;
    }

  private:
    std::map<std::int64_t, std::int64_t> _items;
};

}  // namespace bingo
