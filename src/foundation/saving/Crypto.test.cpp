#include "foundation/saving/Crypto.h"

#include <gtest/gtest.h>

#include <sstream>

#include "foundation/saving/Bytes.h"

using namespace bingo;

TEST(Crypto, MatchesThePublishedVectors) {
    EXPECT_EQ(ToHexString(Crypto::Encrypt("Key", "Plaintext")), "bbf316e8d940af0ad3");
    EXPECT_EQ(ToHexString(Crypto::Encrypt("Wiki", "pedia")), "1021bf0420");
    EXPECT_EQ(Crypto::Decrypt("Key", Crypto::Encrypt("Key", "Plaintext")), "Plaintext");
    EXPECT_EQ(Crypto::Encrypt("Key", ""), "");
    EXPECT_EQ(Crypto::Encrypt("\u014Bey", "Plaintext"), Crypto::Encrypt("Key", "Plaintext"))
        << "only the low bytes of the key count";
    EXPECT_THROW(Crypto::Encrypt("", "Plaintext"), std::invalid_argument);
}

TEST(CryptoStream, UsesOneContinuousKeystream) {
    std::stringbuf stored;
    CryptoStream writer(stored, "Key");
    std::ostream(&writer) << "Plain" << 't' << "ext" << std::flush;
    EXPECT_EQ(stored.str(), Crypto::Encrypt("Key", "Plaintext"));

    CryptoStream reader(stored, "Key");
    char text[20];
    EXPECT_EQ(reader.sgetc(), 'P');
    EXPECT_EQ(std::string(text, reader.sgetn(text, sizeof text)), "Plaintext") << "no more than is left";
    EXPECT_EQ(reader.pubseekpos(0), -1);
}
