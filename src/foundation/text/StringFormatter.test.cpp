#include "foundation/text/StringFormatter.h"

#include <gtest/gtest.h>

namespace bingo {
using std::chrono::seconds;

TEST(StringFormatter, GroupsThousands) {
    const std::pair<std::int64_t, const char*> cases[] = {
        {0, "0"},       {999, "999"},           {1000, "1,000"},
        {-999, "-999"}, {1234567, "1,234,567"}, {INT64_MIN, "-9,223,372,036,854,775,808"},
    };
    for (const auto& [number, text] : cases)
        EXPECT_EQ(Format(number), text);
}

TEST(StringFormatter, TruncatesDecimals) {
    EXPECT_EQ(Format(1.999F), "1.99");
    EXPECT_EQ(Format(1234.567F), "1,234.56");
    EXPECT_EQ(Format(3.5F, 0), "3");
    EXPECT_EQ(Format(-1.5F, 1), "-1.5");
    EXPECT_EQ(Format(std::numeric_limits<float>::infinity()), "inf");
    EXPECT_EQ(Format(std::numeric_limits<float>::quiet_NaN()), "nan");
}

TEST(StringFormatter, ShowsDaysAboveTheThreshold) {
    EXPECT_EQ(FormatTime(seconds(90061), 0), "1d 01:01");
    EXPECT_EQ(FormatTime(seconds(90061), 1), "25:01:01");
    EXPECT_EQ(FormatTime(seconds(86399), 0), "23:59:59");
    EXPECT_EQ(FormatTime(seconds(0), 0), "00:00:00");
    EXPECT_EQ(FormatTime(seconds(-5), 0), "00:00:00");
}

TEST(StringFormatter, PlacementSuffixIsOrdinal) {
    const std::pair<int, const char*> cases[] = {
        {0, "th"},  {1, "st"},   {2, "nd"},   {3, "rd"},   {4, "th"},    {11, "th"}, {20, "th"},
        {21, "st"}, {101, "st"}, {111, "th"}, {112, "th"}, {1013, "th"}, {-1, "th"}};
    for (const auto& [number, suffix] : cases)
        EXPECT_EQ(FormatPlacementSuffix(number), suffix) << number;
}

TEST(StringFormatter, RankHasAtLeastThreeDigits) {
    EXPECT_EQ(FormatRank(5) + " " + FormatRank(42) + " " + FormatRank(1000), "005 042 1000");
}

TEST(StringFormatter, ReadsPricesOfAnyStore) {
    const std::pair<const char*, double> cases[] = {
        {"", 0},         {"free", 0},           {"$1,234.56", 1234.56}, {"4,99 €", 4.99},
        {"0.99", 0.99},  {"1.234", 1234},       {"1.5", 1.5},           {"1.234,5", 1234.5},
        {"1 000", 1000}, {"kr 12", 12},         {"12,50 kr.", 12.5},    {"Rs.12", 12},
        {"$12", 12},     {"₹1,23,456", 123456}, {"$.99", 0.99},         {"12€50", 12.5},
        {"1 25", 125},   {"٤٫٩٩", 4.99},        {"руб.15", 15},
    };
    for (const auto& [price, amount] : cases)
        EXPECT_EQ(ParseCurrency(price), amount) << price;
}

}  // namespace bingo
