#include "foundation/Date.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(Date, UnixTimeIsRoundedTowards1970) {
    EXPECT_EQ(ToUnixTime(UnixEpoch + std::chrono::milliseconds(1999)), 1);
    EXPECT_EQ(ToUnixTime(UnixEpoch - std::chrono::milliseconds(500)), 0);
    EXPECT_EQ(ToUnixTimeMilliseconds(UnixEpoch + std::chrono::microseconds(1999)), 1);
    EXPECT_EQ(FromUnixTime(1'709'231'405), FromUnixTimeMilliseconds(1'709'231'405'000));
}

TEST(Date, UnixTimeIsLimitedToYears1To9999) {
    EXPECT_EQ(FromUnixTime(-62'135'596'800), Date{0});
    EXPECT_EQ(ToUnixTime(FromUnixTime(253'402'300'799)), 253'402'300'799);
    EXPECT_THROW(FromUnixTime(-62'135'596'801), std::out_of_range);
    EXPECT_THROW(FromUnixTime(253'402'300'800), std::out_of_range);
    EXPECT_THROW(FromUnixTimeMilliseconds(INT64_MAX), std::out_of_range);
}

TEST(Date, ReadsFullAndPartialDates) {
    const std::pair<const char*, const char*> dates[] = {
        {"2024-02-29", "2024-02-29T00:00:00.0000000Z"},
        {"2024-02-29T18:30", "2024-02-29T18:30:00.0000000Z"},
        {"2024-02-29T18:30:05.25Z", "2024-02-29T18:30:05.2500000Z"},
        {"2018-03-02T14:00:00+02:00", "2018-03-02T12:00:00.0000000Z"},
        {"2018-03-02T22:30:00.123456789-02:30", "2018-03-03T01:00:00.1234567Z"},
        {"2018-03-02T14:30:00+0230", "2018-03-02T12:00:00.0000000Z"},
        {"2018-03-02 10:00:00-02", "2018-03-02T12:00:00.0000000Z"},
        {"0001-01-01T00:00:00", "0001-01-01T00:00:00.0000000Z"},
        {"9999-12-31T23:59:59.9999999Z", "9999-12-31T23:59:59.9999999Z"},
    };
    Date date;
    for (const auto& [text, expected] : dates) {
        EXPECT_TRUE(DateFromText(text, date)) << text;
        EXPECT_EQ(DateToText(date), expected);
    }
    for (const char* text :
         {"", "soon", "2023-02-29", "2024-2-9", "2024-02-29T25:00:00", "2024-02-29Zz",
          "2024-02-29T10:00+02:", "0000-01-01", "0001-01-01T00:00:00+02:00", "9999-12-31T23:59:59-02:00"})
        EXPECT_FALSE(DateFromText(text, date)) << text;
}

}  // namespace bingo
