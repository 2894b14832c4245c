#include "online/records/BnTxProgramParser.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(BnTxProgramParser, ReadsAllOrNothing) {
    const struct {
        const char* Program;
        const char* Lines;  // item, change and minimum of each parameter
    } cases[] = {
        {"DEBIT(13,500)", "13 -500 -500;"},
        {"debit(13,500).Credit(18,5)", "13 -500 -500;18 5 0;"},
        {"DEBIT(007,5)", "7 -5 -5;"},
        {"DEBIT(9000000000,5)", "9000000000 -5 -5;"},
        {"", ""},
        {"DEBIT(13, 500)", ""},
        {"DEBIT(13,500", ""},
        {"DEBIT(13,500).", ""},
        {"DEBIT(13,500)x", ""},
        {"DEBIT(13)", ""},
        {"DEBIT(13,500,1)", ""},
        {"DEBIT(13,-5)", ""},
        {"DEBIT(13,1.5)", ""},
        {"DEBIT(ab,5)", ""},
        {"DEBIT(13,9000000000)", ""},
        {"CREDIT(18,5).REFUND(13,5)", ""},
    };
    for (const auto& [program, expected] : cases) {
        std::string lines;
        for (const ItemTxParamDto& param : BnTxProgramParser::Parse(program))
            lines += std::to_string(param.in_ItemDef_id) + " " + std::to_string(param.outChangeQuantity) +
                     " " + std::to_string(param.inMinQuantity) + ";";
        EXPECT_EQ(lines, expected) << program;
    }
}

}  // namespace bingo
