#pragma once
#include <string>
#include <string_view>

#include "foundation/Date.h"

namespace bingo {

// Format numbers for players, the same way in every language.
std::string Format(int number);  // 1,234,567
std::string Format(std::int64_t number);
std::string Format(float number, int digits = 2);  // 1,234.56: cut off, not rounded

// Formats a remaining time: "2d 05:07" (days, hours and minutes) if it has more than minDays whole days,
// otherwise "53:07:09" (hours, minutes and seconds).
std::string FormatTime(TimeSpan time, int minDays);

std::string_view FormatPlacementSuffix(int number);  // st, nd, rd or th
std::string FormatRank(int number);                  // 007

// Returns the amount in a price as stores write it: "$1,234.56", "4,99 €". Zero if there is none.
double ParseCurrency(std::string_view price);

}  // namespace bingo
