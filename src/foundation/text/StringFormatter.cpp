#include "foundation/text/StringFormatter.h"

#include <fmt/format.h>

#include <cmath>
#include <utility>

#include "foundation/text/StringTools.h"
#include "foundation/text/Utf8.h"

namespace bingo {
namespace {

// Returns the value of a digit in one of the scripts below, or -1 for other characters.
int DigitOf(char32_t character) {
    for (const char32_t zero : {0x30, 0x660, 0x6F0, 0x966, 0x9E6, 0xA66, 0xAE6, 0xB66, 0xBE6, 0xC66, 0xCE6,
                                0xD66, 0xE50, 0xED0, 0xF20, 0x1040, 0x17E0, 0xFF10})
        if (character - zero < 10)
            return static_cast<int>(character - zero);
    return -1;
}

bool IsDigit(char32_t character) {
    return DigitOf(character) >= 0;
}

// Returns whether the mark before a digit is a decimal mark. After another digit, anything but a blank is
// one: "12€50". Otherwise only a point or comma is, as in "$.99", but not after a letter: "Rs.12".
bool IsDecimalMark(char32_t before, char32_t mark) {
    if (IsDigit(before))
        return mark != ' ' && mark != U'\u00A0' && mark != U'\u2009' && mark != U'\u202F';
    return (mark == '.' || mark == ',') && !IsLetterOrDigit(before);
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
    if (!(std::abs(number) < 1e18F))
        return fmt::format("{}", number);  // too large, or not a number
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
        text += static_cast<char>('0' + digit);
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
    if (number % 100 >= 11 && number % 100 <= 13)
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
    double amount = 0;  // of all digits, ignoring the decimal mark
    int decimals = 0;   // length of the last row of digits if it follows a decimal mark
    bool isAfterMark = false;
    char32_t before = 0, last = 0;
    while (!price.empty()) {
        const char32_t character = TakeCharacter(price);
        if (IsDigit(character)) {
            if (!IsDigit(last)) {
                isAfterMark = IsDecimalMark(before, last);
                decimals = 0;
            }
            amount = 10 * amount + DigitOf(character);
            decimals += isAfterMark;
        }
        before = std::exchange(last, character);
    }
    // Three digits after a mark are thousands.
    return decimals == 1 ? amount / 10 : decimals == 2 ? amount / 100 : amount;
}

}  // namespace bingo
