#include "foundation/saving/Encrypt.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "foundation/saving/Bytes.h"

using namespace bingo;

TEST(BlowfishEncryptor, ReadsTheStoredForm) {
    // The initialisation vector, then the encrypted length and text.
    const BlowfishEncryptor encryptor(FromHexString("0123456789abcdeff0e1d2c3b4a59687"));
    const std::string stored = FromHexString(
        "fedcba9876543210"
        "8d0751f3935f587638ad2c5dec983a85");
    EXPECT_EQ(encryptor.Decrypt(stored), "daub 42, 17!");
}

TEST(BlowfishEncryptor, MatchesAPublishedVector) {
    // With a key of zeros, the second line is the published result for a block of zeros. XORed with the
    // vector in the first line, that block is the length 4 and "daub".
    const std::string stored = FromHexString(
        "0400000064617562"
        "4ef997456198dd78");
    EXPECT_EQ(BlowfishEncryptor(std::string(8, '\0')).Decrypt(stored), "daub");
}

TEST(BlowfishEncryptor, DecryptsTextsOfAnyLength) {
    const BlowfishEncryptor encryptor(std::string(56, 'k'));
    for (std::size_t size = 0; size < 30; ++size) {
        const std::string text(size, 'x');
        const std::string first = encryptor.Encrypt(text);
        EXPECT_EQ(first.size(), 8 + (size + 4 + 7) / 8 * 8);
        EXPECT_EQ(encryptor.Decrypt(first), text);
        EXPECT_NE(first, encryptor.Encrypt(text)) << "the initialisation vector was reused";
    }
}

TEST(BlowfishEncryptor, RejectsBadKeysAndDamagedData) {
    EXPECT_THROW(BlowfishEncryptor(""), std::invalid_argument);
    EXPECT_THROW(BlowfishEncryptor(std::string(57, 'k')), std::invalid_argument);

    const std::string stored = BlowfishEncryptor("right").Encrypt("some text");
    EXPECT_ANY_THROW(BlowfishEncryptor("wrong").Decrypt(stored));
    for (std::size_t size = 0; size < stored.size() - 8; ++size)
        EXPECT_ANY_THROW(BlowfishEncryptor("right").Decrypt(stored.substr(0, size))) << size;
}
