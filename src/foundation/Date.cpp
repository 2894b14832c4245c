#include "foundation/Date.h"

#include <fmt/format.h>

#include <stdexcept>

namespace bingo {
namespace {

using std::chrono::duration_cast;
using std::chrono::milliseconds;
using std::chrono::seconds;

template <class Unit>
Date SinceUnixEpoch(Unit time) {
    if (time < duration_cast<Unit>(FirstDate - UnixEpoch) || time > duration_cast<Unit>(LastDate - UnixEpoch))
        throw std::out_of_range(fmt::format("Unix time {} is outside the years 1 to 9999", time.count()));
    return UnixEpoch + time;
}

template <int Count>
char* WriteDigits(unsigned number, char end, char* at) {
    for (int i = Count - 1; i >= 0; --i, number /= 10)
        at[i] = static_cast<char>('0' + number % 10);
    at[Count] = end;
    return at + Count + 1;
}

bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

bool Take(std::string_view& text, char c) {
    if (!text.starts_with(c))
        return false;
    text.remove_prefix(1);
    return true;
}

bool TakeDigits(std::string_view& text, std::size_t count, unsigned& number) {
    if (text.size() < count)
        return false;
    number = 0;
    for (; count > 0 && IsDigit(text[0]); --count) {
        number = 10 * number + (text[0] - '0');
        text.remove_prefix(1);
    }
    return count == 0;
}

// Takes a time such as "18:30:05.25", whose seconds are optional.
bool TakeTime(std::string_view& text, TimeSpan& time) {
    unsigned hours = 0, minutes = 0, seconds = 0;
    if (!TakeDigits(text, 2, hours) || !Take(text, ':') || !TakeDigits(text, 2, minutes))
        return false;
    if (Take(text, ':') && !TakeDigits(text, 2, seconds))
        return false;
    time = std::chrono::hours(hours) + std::chrono::minutes(minutes) + std::chrono::seconds(seconds);
    if (Take(text, '.'))
        for (TimeSpan place = std::chrono::milliseconds(100); !text.empty() && IsDigit(text[0]);
             place /= 10) {
            time += place * (text[0] - '0');
            text.remove_prefix(1);
        }
    return hours < 24 && minutes < 60 && seconds < 60;
}

// Takes the offset of a time zone: "02:30", "0230" or "02".
bool TakeOffset(std::string_view& text, TimeSpan& offset) {
    unsigned hours = 0, minutes = 0;
    if (!TakeDigits(text, 2, hours))
        return false;
    if ((Take(text, ':') || !text.empty()) && !TakeDigits(text, 2, minutes))
        return false;
    offset = std::chrono::hours(hours) + std::chrono::minutes(minutes);
    return hours < 24 && minutes < 60;
}

}  // namespace

std::int64_t ToUnixTime(Date date) {
    return duration_cast<seconds>(date - UnixEpoch).count();
}

std::int64_t ToUnixTimeMilliseconds(Date date) {
    return duration_cast<milliseconds>(date - UnixEpoch).count();
}

Date FromUnixTime(std::int64_t time) {
    return SinceUnixEpoch(seconds(time));
}

Date FromUnixTimeMilliseconds(std::int64_t time) {
    return SinceUnixEpoch(milliseconds(time));
}

char* WriteDate(Date date, char* at) {
    const std::chrono::sys_time<TimeSpan> time(date - UnixEpoch);
    const auto midnight = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::year_month_day day(midnight);
    const std::chrono::hh_mm_ss clock(time - midnight);

    at = WriteDigits<4>(int(day.year()), '-', at);
    at = WriteDigits<2>(unsigned(day.month()), '-', at);
    at = WriteDigits<2>(unsigned(day.day()), 'T', at);
    at = WriteDigits<2>(clock.hours().count(), ':', at);
    at = WriteDigits<2>(clock.minutes().count(), ':', at);
    at = WriteDigits<2>(clock.seconds().count(), '.', at);
    return WriteDigits<7>(clock.subseconds().count(), 'Z', at);
}

std::string DateToText(Date date) {
    char text[DateLength];
    return {text, WriteDate(date, text)};
}

bool DateFromText(std::string_view text, Date& date) {
    unsigned year = 0, month = 0, day = 0;
    if (!TakeDigits(text, 4, year) || !Take(text, '-') || !TakeDigits(text, 2, month) || !Take(text, '-') ||
        !TakeDigits(text, 2, day))
        return false;
    const std::chrono::year_month_day calendarDay{std::chrono::year(int(year)), std::chrono::month(month),
                                                  std::chrono::day(day)};
    TimeSpan time{};
    const bool hasTime = Take(text, 'T') || Take(text, ' ');
    if (year == 0 || !calendarDay.ok() || (hasTime && !TakeTime(text, time)))
        return false;

    TimeSpan offset{};  // of the time zone; UTC without one
    if (const bool isEast = Take(text, '+'); isEast || Take(text, '-')) {
        if (!TakeOffset(text, offset))
            return false;
        offset = isEast ? offset : -offset;
    } else {
        Take(text, 'Z');
    }
    const Date result = UnixEpoch + (std::chrono::sys_days(calendarDay).time_since_epoch() + time - offset);
    if (!text.empty() || result < FirstDate || result > LastDate)
        return false;
    date = result;
    return true;
}

}  // namespace bingo
