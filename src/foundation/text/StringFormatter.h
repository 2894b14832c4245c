#pragma once
#include <string>
#include <string_view>

#include "foundation/Date.h"

namespace bingo {

// Numbers as the player reads them, the same in every language.
std::string Format(int number);  // 1,234,567
std::string Format(std::int64_t number);
std::string Format(float number, int digits = 2);  // 1,234.56: cut off, not rounded

// What is left of a time: days, hours and minutes as "2d 05:07" when there are more than minDays days, else
// hours, minutes and seconds as "53:07:09".
std::string FormatTime(TimeSpan time, int minDays);

std::string_view FormatPlacementSuffix(int number);  // of 1st, 2nd, 3rd, 4th
std::string FormatRank(int number);                  // 007

// The amount in a price as a store writes it: "$1,234.56", "4,99 €". Zero when there is none.
double ParseCurrency(std::string_view price);

}  // namespace bingo
