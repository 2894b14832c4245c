#include "foundation/saving/Sign.h"

#include <gtest/gtest.h>

#include "foundation/saving/Bytes.h"
#include "foundation/saving/Hash.h"
#include "foundation/saving/LittleEndian.h"

using namespace bingo;

TEST(Sign, HmacSha1MatchesThePublishedVectors) {
    EXPECT_EQ(ToHexString(SignHmacSha1("Jefe").Sign("what do ya want for nothing?")),
              "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79");
    EXPECT_EQ(ToHexString(SignHmacSha1("").Sign("")), "fbdb1d1b18aa6c08324b7d64b71fb76370690e1d");
}

TEST(Sign, XxHashSignerChainsTwoHashes) {
    const std::string inner = ToLittleEndian(XxHashEx::Hash("abc", 7));
    EXPECT_EQ(XxHashSigner(7, 9).Sign("abc"), ToLittleEndian(XxHashEx::Hash(inner, 9)));
}

TEST(Sign, VerifiesSignatures) {
    const SignHmacSha1 signer("secret");
    const std::string signature = signer.Sign("payload");
    EXPECT_TRUE(signer.IsSigned("payload", signature));
    EXPECT_FALSE(signer.IsSigned("Payload", signature));
    EXPECT_FALSE(signer.IsSigned("payload", signature.substr(0, 19)));
    EXPECT_FALSE(SignHmacSha1("guess").IsSigned("payload", signature));
}
