#pragma once
#include <concepts>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/fields/Values.h"

namespace bingo {

// Unlike ==, these distinguish absent texts from empty ones.
bool IsEqual(const Text& a, const Text& b);
bool IsEqualNotNull(const Text& a, const Text& b);  // false if either is absent

std::string WithDefault(std::string_view text, std::string_view otherwise);  // for an absent or empty text

// These support the letters of every language.
bool IsLetterOrDigit(char32_t character);
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// Turns "free DAUB" into "Free DAUB" if firstWordOnly, otherwise into "Free Daub".
std::string UppercaseFirst(std::string_view text, bool firstWordOnly);

// Cuts a text that is longer than the given number of characters, and adds "...".
std::string Shorten(std::string_view text, int characters);

// Returns up to 2 * extent bytes, beginning `extent` before the offset or at the start. Empty if
// offset + extent reaches the end.
std::string_view Around(std::string_view bytes, std::size_t offset, std::size_t extent);

std::string_view Trim(std::string_view text);  // removes blanks, tabs and line ends on both sides
std::vector<std::string_view> Split(std::string_view text, char separator);  // at least one part

// A placeholder in a localized text, such as "[level]", and its value.
struct TextToken {
    TextToken(std::string_view name, std::string_view value) : Name(name), Value(value) {}
    TextToken(std::string_view name, std::integral auto value) : Name(name), Value(std::to_string(value)) {}
    std::string Name;
    std::string Value;
};

// Replaces the tokens from the last to the first, so that a value may contain tokens listed before its own.
std::string ReplaceAll(std::string text, const std::vector<TextToken>& tokens);

}  // namespace bingo
