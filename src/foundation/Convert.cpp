#include "foundation/Convert.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <cstring>
#include <ranges>
#include <stdexcept>

#include "foundation/StringTools.h"

namespace bingo {
namespace {

// Blanks round it are allowed, and a sign before it.
template <class Number>
bool ParseNumber(std::string_view text, Number& value) {
    if (!text.empty() && (text.front() <= ' ' || text.back() <= ' '))
        text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    Number number{};
    const char* const end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, number);
    if (result.ec != std::errc() || result.ptr != end || !std::isfinite(static_cast<double>(number)))
        return false;
    value = number;
    return true;
}

template <class Number>
void AppendNumber(const void* value, std::string& out) {
    const Number number = *static_cast<const Number*>(value);
    char text[32];
    if constexpr (std::integral<Number>) {
        out.append(text, std::to_chars(text, std::end(text), number).ptr);
    } else {
        constexpr int Digits = sizeof(Number) == sizeof(float) ? 7 : 15;
        char* const end = std::to_chars(text, std::end(text), number, std::chars_format::general, Digits).ptr;
        std::replace(text, end, 'e', 'E');
        out.append(text, end);
    }
}

bool ParseBool(std::string_view text, bool& value) {
    if (text != "true" && text != "false") {
        const std::string plain = ToLower(Trim(text));
        return plain != text && ParseBool(plain, value);
    }
    value = text == "true";
    return true;
}

bool ParseEnum(const TypeEntry& type, void* value, std::string_view name) {
    const auto found = std::ranges::find(type.Names, name, &std::pair<std::string, int>::first);
    if (found == type.Names.end())
        return false;
    std::memcpy(value, &found->second, sizeof found->second);
    return true;
}

}  // namespace

std::string_view NameOfEnum(const TypeEntry& type, const void* value) {
    int number = 0;
    std::memcpy(&number, value, sizeof number);
    const auto found = std::ranges::find(type.Names, number, &std::pair<std::string, int>::second);
    if (found == type.Names.end())
        throw std::out_of_range(std::to_string(number) + " is no value of an enumeration that begins with " +
                                type.Names.front().first);
    return found->first;
}

namespace {

// "120,40": the fields in their order. The last ones may be missing.
bool ParseRecord(const TypeEntry& type, void* value, std::string_view text) {
    if (type.Parse)
        return type.Parse(value, text);
    for (const MemberEntry& field : type.Fields) {
        const bool isLast = &field == &type.Fields.back();
        const auto comma = isLast ? text.npos : text.find(',');
        if (!FromText(field.ValueType(), field.In(value), text.substr(0, comma)))
            return false;
        if (comma == text.npos)
            return true;
        text.remove_prefix(comma + 1);
    }
    return false;
}

void AppendRecord(const TypeEntry& type, const void* value, std::string& out) {
    for (const MemberEntry& field : type.Fields) {
        if (&field != &type.Fields.front())
            out += ',';
        AppendText(field.ValueType(), field.In(value), out);
    }
}

}  // namespace

bool FromText(const TypeEntry& type, void* value, std::string_view text) {
    switch (type.Kind) {
        case Kind::Bool:
            return ParseBool(text, *static_cast<bool*>(value));
        case Kind::Int8:
            return ParseNumber(text, *static_cast<std::int8_t*>(value));
        case Kind::Int32:
            return ParseNumber(text, *static_cast<std::int32_t*>(value));
        case Kind::Int64:
            return ParseNumber(text, *static_cast<std::int64_t*>(value));
        case Kind::UInt32:
            return ParseNumber(text, *static_cast<std::uint32_t*>(value));
        case Kind::UInt64:
            return ParseNumber(text, *static_cast<std::uint64_t*>(value));
        case Kind::Float:
            return ParseNumber(text, *static_cast<float*>(value));
        case Kind::Double:
            return ParseNumber(text, *static_cast<double*>(value));
        case Kind::String:
            static_cast<std::string*>(value)->assign(text);
            return true;
        case Kind::Text:
            if (type.Parse)
                return type.Parse(value, text);
            static_cast<Text*>(value)->Clear(false);
            static_cast<Text*>(value)->append(text);
            return true;
        case Kind::Date:
            return DateFromText(text, *static_cast<Date*>(value));
        case Kind::Value:
            *static_cast<Value*>(value) = text;
            return true;
        case Kind::Enum:
            return ParseEnum(type, value, text);
        case Kind::Record:
            return ParseRecord(type, value, text);
        case Kind::Nullable:
            return FromText(type.Elements->ElementType(), type.Elements->Add(value, {}), text);
        default:
            return false;
    }
}

void AppendText(const TypeEntry& type, const void* value, std::string& out) {
    switch (type.Kind) {
        case Kind::Bool:
            out += *static_cast<const bool*>(value) ? "true" : "false";
            return;
        case Kind::Int8:
            return AppendNumber<std::int8_t>(value, out);
        case Kind::Int32:
            return AppendNumber<std::int32_t>(value, out);
        case Kind::Int64:
            return AppendNumber<std::int64_t>(value, out);
        case Kind::UInt32:
            return AppendNumber<std::uint32_t>(value, out);
        case Kind::UInt64:
            return AppendNumber<std::uint64_t>(value, out);
        case Kind::Float:
            return AppendNumber<float>(value, out);
        case Kind::Double:
            return AppendNumber<double>(value, out);
        case Kind::String:
        case Kind::Text:
            out += *static_cast<const std::string*>(value);
            return;
        case Kind::Date:
            out += DateToText(*static_cast<const Date*>(value));
            return;
        case Kind::Enum:
            out += NameOfEnum(type, value);
            return;
        case Kind::Record:
            return AppendRecord(type, value, out);
        case Kind::Nullable:
            return type.Elements->Visit(value, [&type, &out](const void*, const void* element) {
                AppendText(type.Elements->ElementType(), element, out);
            });
        default:
            throw std::logic_error("no text form");
    }
}

std::string DescribeExpected(const TypeEntry& type) {
    switch (type.Kind) {
        case Kind::Bool:
            return "true or false";
        case Kind::Int8:
        case Kind::Int32:
        case Kind::Int64:
        case Kind::UInt32:
        case Kind::UInt64:
            return "a whole number";
        case Kind::Float:
        case Kind::Double:
            return "a number";
        case Kind::Date:
            return "a date";
        case Kind::Enum:
            return fmt::format("one of {}", fmt::join(type.Names | std::views::keys, ", "));
        case Kind::Nullable:
            return DescribeExpected(type.Elements->ElementType());
        default:
            return "a text";
    }
}

std::string ToText(const TypeEntry& type, const void* value) {
    std::string text;
    AppendText(type, value, text);
    return text;
}

namespace {
template <int Count>
char* WriteDigits(unsigned number, char end, char* at) {
    for (int i = Count - 1; i >= 0; --i, number /= 10)
        at[i] = static_cast<char>('0' + number % 10);
    at[Count] = end;
    return at + Count + 1;
}
}  // namespace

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

namespace {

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

// "18:30:05.25", of which the seconds may be missing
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

}  // namespace

bool DateFromText(std::string_view text, Date& date) {
    unsigned year = 0, month = 0, day = 0;
    if (!TakeDigits(text, 4, year) || !Take(text, '-') || !TakeDigits(text, 2, month) || !Take(text, '-') ||
        !TakeDigits(text, 2, day))
        return false;
    const std::chrono::year_month_day calendarDay{std::chrono::year(int(year)), std::chrono::month(month),
                                                  std::chrono::day(day)};
    TimeSpan time{};
    if (year == 0 || !calendarDay.ok() || (Take(text, 'T') && !TakeTime(text, time)))
        return false;

    TimeSpan offset{};  // of the time zone; UTC without one
    if (const bool isEast = Take(text, '+'); isEast || Take(text, '-')) {
        if (!TakeTime(text, offset))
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
