#include "foundation/Convert.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(Convert, TakesWholeNumbersOnly) {
    EXPECT_EQ(FromText<int>(" +42\n"), 42);
    EXPECT_EQ(FromText<std::int8_t>("-128"), -128);
    EXPECT_EQ(FromText<double>("1.5e3"), 1500);
    EXPECT_EQ(FromText<bool>(" True "), true);
    for (const char* text : {"", "4x", "1.0", "+-4", "2147483648", "0x10"})
        EXPECT_FALSE(FromText<int>(text)) << text;
    EXPECT_FALSE(FromText<std::int8_t>("128"));
    EXPECT_FALSE(FromText<double>("nan"));
    EXPECT_FALSE(FromText<bool>("1"));
}

TEST(Date, IsReadInFullAndInPart) {
    const std::pair<const char*, const char*> dates[] = {
        {"2024-02-29", "2024-02-29T00:00:00.0000000Z"},
        {"2024-02-29T18:30", "2024-02-29T18:30:00.0000000Z"},
        {"2024-02-29T18:30:05.25Z", "2024-02-29T18:30:05.2500000Z"},
        {"2018-03-02T14:00:00+02:00", "2018-03-02T12:00:00.0000000Z"},
        {"2018-03-02T22:30:00.123456789-02:30", "2018-03-03T01:00:00.1234567Z"},
        {"0001-01-01T00:00:00", "0001-01-01T00:00:00.0000000Z"},
        {"9999-12-31T23:59:59.9999999Z", "9999-12-31T23:59:59.9999999Z"},
    };
    for (const auto& [text, expected] : dates)
        EXPECT_EQ(DateToText(FromText<Date>(text).value()), expected);
    for (const char* text : {"", "soon", "2023-02-29", "2024-2-9", "2024-02-29T25:00:00", "2024-02-29Zz",
                             "0000-01-01", "0001-01-01T00:00:00+02:00", "9999-12-31T23:59:59-02:00"})
        EXPECT_FALSE(FromText<Date>(text)) << text;
}

}  // namespace bingo
