#pragma once
#include <optional>

#include "online/records/ItemTx.h"

namespace bingo {

// Answers questions about items and prices.
class InventoryTools {
  public:
    static std::int64_t GetStarItemDefId(std::int64_t roomId);  // that counts the stars earned there

    // What a match in that room takes for so many cards: a line with a negative change. Players of a segment
    // may have prices of their own; none when nobody has set one.
    static std::optional<ItemTxParamDto> GetMatchCostFromTxProgram(std::int64_t roomId, int cardNumber,
                                                                   const Text& ab = "");
};

// The first output of a transaction that went through; null when it has none.
const ItemTxResponse::TxOutputDto::TxInstanceOutputDto* GetSuccessfulItemTxOutput(
    const ItemTxResponse::TxOutputDto* txOutput);

}  // namespace bingo
