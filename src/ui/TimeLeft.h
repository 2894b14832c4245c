#pragma once
#include <string>
#include <string_view>
#include <tuple>

#include "foundation/Date.h"

namespace bingo {

// Texts for the time left. Negative times count as 0. EverySecond keeps a visible text up to date.

// Returns a short text: "1d 23:41", or "23:41:07" on the last day. It doesn't allocate.
std::string FormatCountdown(TimeSpan left);

// Returns a line for a sale or an offer: "Only 5 days left!", "Ends in 47:41:07" on the last two days, or the
// text of overKey once it is over.
std::string DescribeOfferTime(TimeSpan left, const std::string& overKey);

// The time left of an event. Composes its text only when that changes, so an idle map doesn't allocate.
class EventTimeText {
  public:
    // Returns the text of daysKey with the days, "3 days left", or "23:41:07" on the last day.
    const std::string& Describe(TimeSpan left, std::string_view daysKey);
    // Returns the text of a key, to show instead of a time.
    const std::string& Localize(std::string_view key) { return LookUp(key, {}); }

  private:
    const std::string& LookUp(std::string_view key, TimeSpan left);

    std::string _text;
    std::tuple<std::string, std::int64_t, std::string> _madeOf;  // key, days and the word for them
};

}  // namespace bingo
