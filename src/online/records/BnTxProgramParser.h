#pragma once
#include "online/records/ItemTx.h"

namespace bingo {

// Parses "DEBIT(13,500).CREDIT(18,5)" into the parameters of a transaction. Returns an empty list if any part
// is invalid.
struct BnTxProgramParser {
    static List<ItemTxParamDto> Parse(std::string_view program);
};

}  // namespace bingo
