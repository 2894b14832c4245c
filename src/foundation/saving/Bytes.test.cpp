#include "foundation/saving/Bytes.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace bingo {
using namespace std::string_literals;

TEST(Bytes, ReadsHexInBothCases) {
    EXPECT_EQ(ToHexString("\0\xAB"s), "00ab");
    EXPECT_EQ(FromHexString("00ab"), "\0\xAB"s);
    EXPECT_EQ(FromHexString("00AB"), "\0\xAB"s);
    for (const char* wrong : {"00a", "0g", "-1", "+1", " 1", "0x"})
        EXPECT_THROW(FromHexString(wrong), std::invalid_argument) << wrong;
}

TEST(Bytes, EncodedStringHasOnlyLettersAndDigits) {
    const std::pair<std::string, std::string> cases[] = {
        {"", ""}, {"\x64", "ZzAZeZe"}, {"\xFB", "ZpwZeZe"}, {"\xFF\xFF", "ZsZs8Ze"}, {"\0\x10\x83"s, "ABCD"},
    };
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(ToEncodedString(bytes), text);
        EXPECT_EQ(FromEncodedString(text), bytes);
    }
}

TEST(Bytes, RejectsInvalidBase64) {
    EXPECT_EQ(FromBase64("ZA=="), "d");
    for (const char* wrong : {"=", "==", "ZA", "ZA=", "Z===", "====", "Z=A=", "ZA==ZA==", "ZA-_", "ZA==\n"})
        EXPECT_THROW(FromBase64(wrong), std::invalid_argument) << wrong;
}

TEST(Bytes, RawTextHasOneCharacterPerByte) {
    EXPECT_EQ(RawEncode("a\xE9\xFF"), "aéÿ");
    EXPECT_EQ(RawDecode("aéÿ\u0141"), "a\xE9\xFF\x41");
}

}  // namespace bingo
