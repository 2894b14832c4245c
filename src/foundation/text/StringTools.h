#pragma once
#include <concepts>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/fields/Values.h"

namespace bingo {

// Unlike ==, these tell an absent text from an empty one.
bool IsEqual(const Text& a, const Text& b);
bool IsEqualNotNull(const Text& a, const Text& b);  // false when one is absent

std::string WithDefault(std::string_view text, std::string_view otherwise);  // when it is absent or empty

// These know the letters of every language.
bool IsLetterOrDigit(char32_t character);
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// Turns "free DAUB" into "Free DAUB" with firstWordOnly, else into "Free Daub".
std::string UppercaseFirst(std::string_view text, bool firstWordOnly);

// Cuts what is longer than so many characters, and adds "..." in its place.
std::string Shorten(std::string_view text, int characters);

// Twice the extent of bytes, from that far before the offset on, or from the start. None when the end is no
// further away than the extent.
std::string_view Around(std::string_view bytes, std::size_t offset, std::size_t extent);

std::string_view Trim(std::string_view text);  // off blanks, tabs and line ends on both sides
std::vector<std::string_view> Split(std::string_view text, char separator);  // at least one part

// What a localized text calls "[level]", and what is put there instead.
struct TextToken {
    TextToken(std::string_view name, std::string_view value) : Name(name), Value(value) {}
    TextToken(std::string_view name, std::integral auto value) : Name(name), Value(std::to_string(value)) {}
    std::string Name;
    std::string Value;
};

// Fills the tokens from the last to the first, so that a value may hold tokens that occur before its own.
std::string ReplaceAll(std::string text, const std::vector<TextToken>& tokens);

}  // namespace bingo
