#pragma once
#include <string>
#include <string_view>
#include <tuple>

#include "foundation/Date.h"

namespace bingo {

// How the game tells a time. Less than nothing reads as nothing. EverySecond renews what is in sight.

// Where there is little room: "1d 23:41", and "23:41:07" on the last day. It allocates nothing.
std::string FormatCountdown(TimeSpan left);

// Of a sale or an offer, as a line of its own: "Only 5 days left!", "Ends in 47:41:07" on the last two days,
// and then the text of that key.
std::string DescribeOfferTime(TimeSpan left, const std::string& overKey);

// Of an event. A text is looked up only when it will read differently, so a still map allocates nothing.
class EventTimeText {
  public:
    // The text of the key with the days in it, "3 days left", and "23:41:07" on the last day.
    const std::string& Describe(TimeSpan left, std::string_view daysKey);
    const std::string& Say(std::string_view key) { return Look(key, {}); }  // in place of a time

  private:
    const std::string& Look(std::string_view key, TimeSpan left);

    std::string _text;
    std::tuple<std::string, std::int64_t, std::string> _madeOf;  // key, days, and their word in this language
};

}  // namespace bingo
