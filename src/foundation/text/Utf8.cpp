#include "foundation/text/Utf8.h"

#include <bit>

namespace bingo {

char32_t TakeCharacter(std::string_view& text) {
    constexpr char32_t SmallestOfLength[] = {0, 0, 0x80, 0x800, 0x10000};

    const auto first = static_cast<unsigned char>(text[0]);
    const auto length = static_cast<std::size_t>(std::countl_one(first));  // 0 stands for ASCII
    char32_t character = first & 0x7F >> length;
    bool isValid = length != 1 && length <= 4 && length <= text.size();
    for (std::size_t i = 1; i < length && isValid; ++i) {
        isValid = (text[i] & 0xC0) == 0x80;
        character = character << 6 | (text[i] & 0x3F);
    }
    if (!isValid || character < SmallestOfLength[length] || character > 0x10FFFF || character >> 11 == 0x1B) {
        text.remove_prefix(1);
        return 0xFFFD;
    }
    text.remove_prefix(length ? length : 1);
    return character;
}

void AppendCharacter(char32_t character, std::string& text) {
    if (character < 0x80) {
        text += static_cast<char>(character);
        return;
    }
    // The first byte gives the number of the following ones, which have six bits each.
    const int following = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    constexpr char32_t Marks[] = {0, 0xC0, 0xE0, 0xF0};
    text += static_cast<char>(Marks[following] | character >> 6 * following);
    for (int i = following - 1; i >= 0; --i)
        text += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
}

std::string FirstCharacters(std::string_view text, std::size_t count) {
    std::string first;
    for (; count > 0 && !text.empty(); --count)
        AppendCharacter(TakeCharacter(text), first);
    return first;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    while (!text.empty()) {
        const char32_t character = TakeCharacter(text);
        if (character < 0x10000) {
            units += static_cast<char16_t>(character);
        } else {  // as two units of ten bits each
            units += static_cast<char16_t>(0xD7C0 + (character >> 10));
            units += static_cast<char16_t>(0xDC00 | (character & 0x3FF));
        }
    }
    return units;
}

}  // namespace bingo
