#pragma once
#include "foundation/Date.h"

namespace bingo {

// The day on which a date falls. Days change at midnight UTC.

constexpr std::chrono::days DaysSince1970(Date date) {
    return std::chrono::floor<std::chrono::days>(date - UnixEpoch);
}

constexpr Date StartOfDay(Date date) {
    return UnixEpoch + DaysSince1970(date);
}

constexpr std::chrono::year_month_day ToCalendarDay(Date date) {
    return std::chrono::sys_days(DaysSince1970(date));
}

}  // namespace bingo
