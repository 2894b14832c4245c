#include "foundation/StringFormatter.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

namespace bingo {
namespace {

constexpr std::string_view Digits = "0123456789";

bool IsDigit(char c) {
    return Digits.find(c) != Digits.npos;
}

bool IsLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

}  // namespace

std::string Format(int number) {
    return Format(std::int64_t{number});
}

std::string Format(std::int64_t number) {
    std::string text = std::to_string(number);
    const int firstDigit = number < 0 ? 1 : 0;
    for (int place = static_cast<int>(text.size()) - 3; place > firstDigit; place -= 3)
        text.insert(place, 1, ',');
    return text;
}

std::string Format(float number, int digits) {
    if (number < 0)
        return "-" + Format(-number, digits);

    const float whole = std::floor(number);
    std::string text = Format(static_cast<std::int64_t>(whole));
    if (digits > 0)
        text += '.';
    float rest = number - whole;
    for (int i = 0; i < digits; ++i) {
        rest *= 10;
        const float digit = std::floor(rest);
        text += Digits[static_cast<int>(digit)];
        rest -= digit;
    }
    return text;
}

std::string FormatTime(TimeSpan time, int minDays) {
    using namespace std::chrono;
    time = std::max(time, TimeSpan::zero());
    const days wholeDays = duration_cast<days>(time);
    const bool showsDays = wholeDays.count() > minDays;
    const hh_mm_ss clock(showsDays ? time - wholeDays : time);
    if (showsDays)
        return fmt::format("{}d {:02}:{:02}", wholeDays.count(), clock.hours().count(),
                           clock.minutes().count());
    return fmt::format("{:02}:{:02}:{:02}", clock.hours().count(), clock.minutes().count(),
                       clock.seconds().count());
}

std::string_view FormatPlacementSuffix(int number) {
    if (number >= 4 && number <= 20)
        return "th";
    switch (number % 10) {
        case 1:
            return "st";
        case 2:
            return "nd";
        case 3:
            return "rd";
        default:
            return "th";
    }
}

std::string FormatRank(int number) {
    return fmt::format("{:0>3}", number);
}

double ParseCurrency(std::string_view price) {
    const std::size_t last = price.find_last_of(Digits);
    if (last == price.npos)
        return 0;

    // One or two digits behind the last point or comma are decimals, unless it belongs to a name as in
    // "Rs.12".
    const std::size_t mark = price.find_last_of(".,", last);
    const bool isOfName = mark != price.npos && mark > 0 && IsLetter(price[mark - 1]);
    const bool hasDecimals = mark != price.npos && last - mark <= 2 && !isOfName;

    std::string number;
    for (std::size_t i = 0; i <= last; ++i) {
        if (IsDigit(price[i]))
            number += price[i];
        else if (i == mark && hasDecimals)
            number += '.';
    }
    double amount = 0;
    std::from_chars(number.data(), number.data() + number.size(), amount);
    return amount;
}

}  // namespace bingo
