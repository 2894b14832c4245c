#include "foundation/fields/CsvWriter.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(CsvWriter, QuotesEveryCellOfARow) {
    const std::string text = CsvWriter().Write({{"a", "say \"hi\""}, {"one,\ntwo"}});
    EXPECT_EQ(text, "\"a\",\"say \"\"hi\"\"\",\n\"one,\ntwo\",\n");
    EXPECT_EQ(CsvReader::Read(text), (std::vector<CsvRow>{{"a", "say \"hi\"", ""}, {"one,\ntwo", ""}}));
}

TEST(CsvWriter, SortsATableByName) {
    csv::Table table;
    table.AddValue("wins", "room 2", 1);
    table.AddValue("wins", "room 2", 7);
    table.AddValue("share", "room 1", 0.5);
    EXPECT_EQ(table.TryGetValue("wins", "room 1"), nullptr);

    const CsvWriter writer{.ProxyNull = "-", .DelimiterRow = "|", .DelimiterColumn = ";"};
    EXPECT_EQ(writer.Write(table), R"(;"share";"wins";|"room 1";"0.5";-;|"room 2";-;"7";|)");
}

}  // namespace bingo
