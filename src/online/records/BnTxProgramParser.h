#pragma once
#include "online/records/ItemTx.h"

namespace bingo {

// Reads "DEBIT(13,500).CREDIT(18,5)" into the lines of a transaction. One mistake, and there are none.
struct BnTxProgramParser {
    static List<ItemTxParamDto> Parse(std::string_view program);
};

}  // namespace bingo
