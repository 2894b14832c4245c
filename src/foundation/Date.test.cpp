#include "foundation/Date.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(Date, UnixTimeIsCutOffTowards1970) {
    EXPECT_EQ(ToUnixTime(UnixEpoch + std::chrono::milliseconds(1999)), 1);
    EXPECT_EQ(ToUnixTime(UnixEpoch - std::chrono::milliseconds(500)), 0);
    EXPECT_EQ(ToUnixTimeMilliseconds(UnixEpoch + std::chrono::microseconds(1999)), 1);
    EXPECT_EQ(FromUnixTime(1'709'231'405), FromUnixTimeMilliseconds(1'709'231'405'000));
}

TEST(Date, UnixTimeKeepsToTheYears1To9999) {
    EXPECT_EQ(FromUnixTime(-62'135'596'800), Date{0});
    EXPECT_EQ(ToUnixTime(FromUnixTime(253'402'300'799)), 253'402'300'799);
    EXPECT_THROW(FromUnixTime(-62'135'596'801), std::out_of_range);
    EXPECT_THROW(FromUnixTime(253'402'300'800), std::out_of_range);
    EXPECT_THROW(FromUnixTimeMilliseconds(INT64_MAX), std::out_of_range);
}

}  // namespace bingo
