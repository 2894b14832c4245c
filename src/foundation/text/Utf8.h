#pragma once
#include <string>
#include <string_view>

namespace bingo {

// Takes the character at the front of the text. What is no UTF-8 becomes U+FFFD, byte by byte.
char32_t TakeCharacter(std::string_view& text);
void AppendCharacter(char32_t character, std::string& text);
std::string FirstCharacters(std::string_view text, std::size_t count);  // or fewer, if it has no more

std::u16string ToUtf16(std::string_view text);

}  // namespace bingo
