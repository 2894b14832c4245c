#include "foundation/text/StringValidator.h"

#include <algorithm>

#include "foundation/text/StringTools.h"
#include "foundation/text/Utf8.h"

namespace bingo {
namespace {

using CharacterTest = bool (*)(char32_t);

bool IsDigit(char32_t c) {
    return c >= '0' && c <= '9';
}

bool IsLetter(char32_t c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

bool IsInWord(char32_t c) {
    return IsLetterOrDigit(c) || c == '_';
}

bool IsInMailbox(char32_t c) {
    return IsInWord(c) || std::u32string_view(U"!#$%&'*+-/=?^`{|}~").find(c) != std::u32string_view::npos;
}

bool IsInHost(char32_t c) {
    return IsInWord(c) || c == '-';
}

bool IsInPassword(char32_t c) {
    return IsLetter(c) || IsDigit(c) || std::u32string_view(U"@*#+=/").find(c) != std::u32string_view::npos;
}

bool ConsistsOf(CharacterTest isAllowed, std::string_view text, std::size_t minLength,
                std::size_t maxLength) {
    std::size_t length = 0;
    for (; !text.empty(); ++length)
        if (!isAllowed(TakeCharacter(text)))
            return false;
    return length >= minLength && length <= maxLength;
}

bool EachConsistsOf(CharacterTest isAllowed, const std::vector<std::string_view>& parts,
                    std::size_t maxLength = std::string_view::npos) {
    return std::ranges::all_of(parts, [=](auto part) { return ConsistsOf(isAllowed, part, 1, maxLength); });
}

}  // namespace

bool IsValidEmail(std::string_view email) {
    const std::size_t at = email.find('@');
    if (at == email.npos || !EachConsistsOf(IsInMailbox, Split(email.substr(0, at), '.')))
        return false;

    const auto host = Split(email.substr(at + 1), '.');
    const bool isNumeric = host.size() == 4 && EachConsistsOf(IsDigit, host, 3);
    return isNumeric ||
           (host.size() >= 2 && EachConsistsOf(IsInHost, host) && ConsistsOf(IsLetter, host.back(), 2, 63));
}

bool IsValidPassword(std::string_view password) {
    return ConsistsOf(IsInPassword, password, 8, 15);
}

}  // namespace bingo
