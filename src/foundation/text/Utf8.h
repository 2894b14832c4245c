#pragma once
#include <string>
#include <string_view>

namespace bingo {

// Takes the first character of a text, which must not be empty. Invalid bytes become U+FFFD, one by one.
char32_t TakeCharacter(std::string_view& text);
void AppendCharacter(char32_t character, std::string& text);
std::string FirstCharacters(std::string_view text, std::size_t count);  // or fewer, if the text is shorter

std::u16string ToUtf16(std::string_view text);

}  // namespace bingo
