#include "foundation/saving/Hash.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <stdexcept>

#include "foundation/saving/Bytes.h"

using namespace bingo;

TEST(Hash, MatchesThePublishedDigests) {
    EXPECT_EQ(ToHexString(Sha1Hash("")), "da39a3ee5e6b4b0d3255bfef95601890afd80709");
    EXPECT_EQ(ToHexString(Sha1Hash("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(ToHexString(Sha256Hash("abc")),
              "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

TEST(Hash, XxHashReadsNumbersHighestByteFirst) {
    EXPECT_EQ(XxHashEx::Hash("abc"), 0x44BC2CF5AD770999) << "too short for a number";
    EXPECT_EQ(XxHashEx::Hash(FromHexString("0001020304050607")), 0x88EA5A513C5DC0C9);
    EXPECT_THROW(XxHashEx::Hash(""), std::out_of_range);
}

TEST(Hash, XxHashMatchesXxh64OfReversedNumbers) {
    std::string bytes = "Call me Ishmael. Some years ago--never mind how long precisely-";
    for (std::size_t at = 0; at < 56; at += 8)
        std::reverse(&bytes[at], &bytes[at + 8]);
    std::reverse(&bytes[56], &bytes[60]);
    EXPECT_EQ(XxHashEx::Hash(bytes), 0x02A2E85470D6FD96);

    bytes.clear();
    for (char byte = 0; byte < 79; ++byte)
        bytes += byte;
    EXPECT_EQ(XxHashEx::Hash(bytes, 0x123456789ABCDEF0), 0x5F6EE274B1C6F3B0);
}

TEST(Hash, XxHashOfATextUsesItsUtf16) {
    EXPECT_EQ(XxHashEx::HashText(""), 0xEF46DB3751D8E999);
    EXPECT_EQ(XxHashEx::HashText("abc"), 0x0FAA6222FFCD333D);
    EXPECT_EQ(XxHashEx::HashText("é€🎱"), XxHashEx::Hash(FromHexString("e900ac203cd8b1df")));
}
