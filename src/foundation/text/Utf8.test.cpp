#include "foundation/text/Utf8.h"

#include <gtest/gtest.h>

namespace bingo {

std::u32string TakeAll(std::string_view text) {
    std::u32string characters;
    while (!text.empty())
        characters += TakeCharacter(text);
    return characters;
}

TEST(Utf8, AppendsAndTakesCharacters) {
    const std::u32string characters = U"a\u007F\u0080é\u07FF\u0800€\uD7FF\uFFFF🎱\U0010FFFF";
    std::string text;
    for (const char32_t character : characters)
        AppendCharacter(character, text);
    EXPECT_EQ(text, "a\u007F\u0080é\u07FF\u0800€\uD7FF\uFFFF🎱\U0010FFFF");
    EXPECT_EQ(TakeAll(text), characters);
}

TEST(Utf8, ReplacesInvalidBytesOneByOne) {
    EXPECT_EQ(TakeAll("a\x80z"), U"a\uFFFDz");
    EXPECT_EQ(TakeAll("\xE2\x82"), U"\uFFFD\uFFFD");                      // cut short
    EXPECT_EQ(TakeAll("\xC0\xAF"), U"\uFFFD\uFFFD");                      // longer than needed
    EXPECT_EQ(TakeAll("\xED\xA0\x80"), U"\uFFFD\uFFFD\uFFFD");            // half of a UTF-16 pair
    EXPECT_EQ(TakeAll("\xF4\x90\x80\x80"), U"\uFFFD\uFFFD\uFFFD\uFFFD");  // beyond the last character
    EXPECT_EQ(TakeAll("\xFF"), U"\uFFFD");
}

}  // namespace bingo
