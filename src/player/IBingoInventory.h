#pragma once
#include <cstdint>

namespace bingo {

// What the player owns, by the ids of item definitions.
class IBingoInventory {
  public:
    virtual ~IBingoInventory() = default;
    virtual std::int64_t GetQuantity(std::int64_t itemDefId) const = 0;
    virtual bool HasQuantity(std::int64_t itemDefId, std::int64_t quantity) const = 0;
    virtual void AddQuantity(std::int64_t itemDefId, std::int64_t quantity) = 0;  // takes them away below 0
};

}  // namespace bingo
