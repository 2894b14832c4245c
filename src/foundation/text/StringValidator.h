#pragma once
#include <string_view>

namespace bingo {

// "joe.cat@mail.example.com" or "joe@10.0.0.1"
bool IsValidEmail(std::string_view email);

// 8 to 15 letters from a to z in either case, digits, or signs of @*#+=/
bool IsValidPassword(std::string_view password);

}  // namespace bingo
