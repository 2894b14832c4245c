#pragma once
#include <string>

#include "foundation/Date.h"

namespace bingo {

class BingoLocalization;

// What is left of a sale, an offer or an event. Less than nothing reads as nothing.

// Where there is little room: "1d 23:41", and "23:41:07" on the last day.
std::string FormatCountdown(TimeSpan left);

// As a line of its own: "Only 5 days left!", and "Ends in 47:41:07" on the last two days.
std::string DescribeTimeLeft(TimeSpan left, const BingoLocalization& localization);

}  // namespace bingo
