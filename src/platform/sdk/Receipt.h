#pragma once
#include <optional>
#include <string>

#include "foundation/Date.h"

namespace bingo {

// What was paid for at the stand-in of the platform's store.
struct StoreOrder {
    std::string OrderId;  // no other has it
    std::string ProductId;
    double Price = 0;
    std::string Currency;
    Date Time;
};

// The store and the game's server share the secret. The same order always gives the same receipt.
std::string SignReceipt(const StoreOrder& order, std::string_view secret);
std::optional<StoreOrder> ReadReceipt(std::string_view receipt, std::string_view secret);  // none: forged

}  // namespace bingo
