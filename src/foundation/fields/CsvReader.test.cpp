#include "foundation/fields/CsvReader.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(CsvReader, ReadsPlainAndQuotedCells) {
    const struct {
        const char* Text;
        std::vector<CsvRow> Rows;
    } cases[] = {
        {"", {}},
        {"a,\"b,c\",d\n", {{"a", "b,c", "d"}}},
        {"\"say \"\"hi\"\"\"", {{"say \"hi\""}}},
        {"ab\"c,d\"e", {{"abc,de"}}},
        {"\"two\nlines\"", {{"two\nlines"}}},
        {"\xEF\xBB\xBF"
         "a,b\r\nc,d",
         {{"a", "b"}, {"c", "d"}}},
        {"1,2,", {{"1", "2"}}},
        {"1,2,\n", {{"1", "2", ""}}},
        {"a\n\nb", {{"a"}, {"b"}}},
        {"a\n\n\nb", {{"a"}, {""}, {"b"}}},
        {"a,\"never closed\nb", {{"a", "never closed\nb"}}},
        {" a , b ", {{" a ", " b "}}},
    };
    for (const auto& each : cases)
        EXPECT_EQ(CsvReader::Read(each.Text), each.Rows) << each.Text;
}

TEST(CsvReader, ConvertsEscapes) {
    EXPECT_EQ(ConvertEscapeChars::Substitute(R"(one\ntwo \"x\" \\ \q \)"), "one\ntwo \"x\" \\ q ");
}

}  // namespace bingo
