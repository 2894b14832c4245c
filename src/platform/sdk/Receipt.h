#pragma once
#include <optional>
#include <string>

#include "foundation/Date.h"

namespace bingo {

// An order that was paid for in the stand-in store.
struct StoreOrder {
    std::string OrderId;  // unique
    std::string ProductId;
    double Price = 0;
    std::string Currency;
    Date Time;
};

// The store and the game's server share the secret. The same order always gives the same receipt.
std::string SignReceipt(const StoreOrder& order, std::string_view secret);
std::optional<StoreOrder> ReadReceipt(std::string_view receipt, std::string_view secret);  // absent if forged

}  // namespace bingo
