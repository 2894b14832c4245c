#pragma once
#include <string_view>

namespace bingo {

// Accepts addresses such as "joe.cat@mail.example.com" or "joe@10.0.0.1".
bool IsValidEmail(std::string_view email);

// Accepts 8 to 15 characters: letters from a to z in either case, digits, or any of @*#+=/
bool IsValidPassword(std::string_view password);

}  // namespace bingo
