#include "foundation/text/StringTools.h"

#include <algorithm>
#include <locale>
#include <ranges>

#include "foundation/text/Utf8.h"

namespace bingo {
namespace {

// Returns the rules for the letters of all languages. They don't depend on the language of the machine.
const std::ctype<wchar_t>& Letters() {
    static const std::locale locale("C.UTF-8");
    return std::use_facet<std::ctype<wchar_t>>(locale);
}

char32_t Lower(char32_t character) {
    return Letters().tolower(static_cast<wchar_t>(character));
}

char32_t Upper(char32_t character) {
    return Letters().toupper(static_cast<wchar_t>(character));
}

std::string MapCharacters(std::string_view text, char32_t (*map)(char32_t)) {
    std::string result;
    while (!text.empty())
        AppendCharacter(map(TakeCharacter(text)), result);
    return result;
}

}  // namespace

bool IsEqual(const Text& a, const Text& b) {
    return a.IsAbsent() == b.IsAbsent() && a == b;
}

bool IsEqualNotNull(const Text& a, const Text& b) {
    return !a.IsAbsent() && IsEqual(a, b);
}

std::string WithDefault(std::string_view text, std::string_view otherwise) {
    return std::string(text.empty() ? otherwise : text);
}

bool IsLetterOrDigit(char32_t character) {
    return Letters().is(std::ctype_base::alnum, static_cast<wchar_t>(character));
}

std::string ToLower(std::string_view text) {
    return MapCharacters(text, Lower);
}

std::string ToUpper(std::string_view text) {
    return MapCharacters(text, Upper);
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return ToLower(a) == ToLower(b);
}

std::string UppercaseFirst(std::string_view text, bool firstWordOnly) {
    std::string result;
    bool isInWord = false;
    while (!text.empty()) {
        const char32_t character = TakeCharacter(text);
        AppendCharacter(isInWord ? Lower(character) : Upper(character), result);
        if (firstWordOnly)
            return result.append(text);
        isInWord = IsLetterOrDigit(character) || character == '\'' || character == U'’';
    }
    return result;
}

std::string Shorten(std::string_view text, int characters) {
    std::string_view rest = text;
    for (; characters > 0 && !rest.empty(); --characters)
        TakeCharacter(rest);
    return rest.empty() ? std::string(text) : std::string(text.substr(0, text.size() - rest.size())) + "...";
}

std::string_view Around(std::string_view bytes, std::size_t offset, std::size_t extent) {
    if (offset + extent >= bytes.size())
        return {};
    return bytes.substr(offset - std::min(offset, extent), 2 * extent);
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view Blanks = " \t\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
    text.remove_suffix(text.size() - (text.find_last_not_of(Blanks) + 1));
    return text;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (;;) {
        const std::size_t end = text.find(separator);
        parts.push_back(text.substr(0, end));
        if (end == text.npos)
            return parts;
        text.remove_prefix(end + 1);
    }
}

std::string ReplaceAll(std::string text, const std::vector<TextToken>& tokens) {
    for (const auto& [name, value] : tokens | std::views::reverse) {
        std::size_t place = name.empty() ? text.npos : text.find(name);
        while (place != text.npos) {
            text.replace(place, name.size(), value);
            place = text.find(name, place + value.size());
        }
    }
    return text;
}

}  // namespace bingo
