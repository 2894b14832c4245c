#pragma once
#include "player/IBingoInventory.h"

namespace bingo {

// An inventory that has everything.
class BingoInventoryTest : public IBingoInventory {
  public:
    std::int64_t GetQuantity(std::int64_t) const override { return 1; }
    bool HasQuantity(std::int64_t, std::int64_t) const override { return true; }
    void AddQuantity(std::int64_t, std::int64_t) override {}
};

}  // namespace bingo
