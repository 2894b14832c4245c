#pragma once
#include <concepts>
#include <string>
#include <string_view>
#include <vector>

namespace bingo {

// These know the letters of every language.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// Turns "free DAUB" into "Free DAUB" with firstWordOnly, else into "Free Daub".
std::string UppercaseFirst(std::string_view text, bool firstWordOnly);

// Cuts what is longer than so many characters, and adds "..." in its place.
std::string Shorten(std::string_view text, int characters);

std::string_view Trim(std::string_view text);  // off blanks, tabs and line ends on both sides
std::vector<std::string_view> Split(std::string_view text, char separator);  // at least one part

// What a localized text calls "[level]", and what stands there instead.
struct TextToken {
    TextToken(std::string_view name, std::string_view value) : Name(name), Value(value) {}
    TextToken(std::string_view name, std::integral auto value) : Name(name), Value(std::to_string(value)) {}
    std::string Name;
    std::string Value;
};

// Fills the tokens from the last to the first, so that a value may hold tokens that stand before its own.
std::string ReplaceAll(std::string text, const std::vector<TextToken>& tokens);

}  // namespace bingo
