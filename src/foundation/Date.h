#pragma once
#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

namespace bingo {

// A duration in the unit of dates, 100 ns. Whole seconds, minutes and so on convert implicitly.
using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

// A moment in UTC: `if (reward.expires - clock.ServerNow() < std::chrono::hours(24))`
struct Date {
    std::int64_t Ticks = 0;  // of 100 ns, since 0001-01-01

    auto operator<=>(const Date&) const = default;
    friend constexpr Date operator+(Date date, TimeSpan span) { return {date.Ticks + span.count()}; }
    friend constexpr Date operator-(Date date, TimeSpan span) { return {date.Ticks - span.count()}; }
    friend constexpr TimeSpan operator-(Date end, Date start) { return TimeSpan(end.Ticks - start.Ticks); }
};

constexpr Date FirstDate{0};
constexpr Date LastDate{3'155'378'975'999'999'999};  // the end of the year 9999
constexpr Date UnixEpoch{621'355'968'000'000'000};   // 1970-01-01

// Return whole seconds or milliseconds since 1970, rounded towards 1970.
std::int64_t ToUnixTime(Date date);
std::int64_t ToUnixTimeMilliseconds(Date date);

// Convert Unix times. Throw std::out_of_range outside the years 1 to 9999.
Date FromUnixTime(std::int64_t seconds);
Date FromUnixTimeMilliseconds(std::int64_t milliseconds);

// Convert dates to and from text like "2024-02-29T18:30:05.2500000Z". DateFromText also accepts other time
// zones, and a text without time, seconds or zone.
std::string DateToText(Date date);
bool DateFromText(std::string_view text, Date& date);  // if false, the date is unchanged
constexpr int DateLength = 28;
char* WriteDate(Date date, char* at);  // writes DateLength characters and returns their end

}  // namespace bingo
