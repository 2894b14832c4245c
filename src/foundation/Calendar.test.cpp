#include "foundation/Calendar.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(Calendar, DaysBeginAtMidnightEvenBefore1970) {
    using namespace std::chrono;
    const std::tuple<const char*, year_month_day, int> cases[] = {
        {"1970-01-01T00:00:00Z", 1970y / 1 / 1, 0},
        {"1969-12-31T23:59:59.9999999Z", 1969y / 12 / 31, -1},
        {"2024-02-29T23:59:59.9999999Z", 2024y / 2 / 29, 19'782},
        {"2026-12-31T20:00:00-08:00", 2027y / 1 / 1, 20'819},
        {"0001-01-01T12:00:00Z", 1y / 1 / 1, -719'162},
        {"9999-12-31T23:59:59.9999999Z", 9999y / 12 / 31, 2'932'896}};
    for (const auto& [text, day, count] : cases) {
        Date date;
        ASSERT_TRUE(DateFromText(text, date)) << text;
        EXPECT_EQ(ToCalendarDay(date), day) << text;
        EXPECT_EQ(DaysSince1970(date).count(), count) << text;
        EXPECT_EQ(DateToText(StartOfDay(date)), DateToText(date).substr(0, 11) + "00:00:00.0000000Z");
    }
}

}  // namespace bingo
