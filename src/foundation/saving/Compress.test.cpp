#include "foundation/saving/Compress.h"

#include <gtest/gtest.h>

#include "foundation/saving/Bytes.h"

using namespace bingo;

TEST(SnappyCompressor, ReadsAndWritesPlainBlocks) {
    const SnappyCompressor compressor;
    EXPECT_EQ(compressor.Compress(""), std::string(1, '\0'));
    // Ten bytes: "ab" as a literal, then eight more copied from two bytes back.
    EXPECT_EQ(compressor.Decompress(FromHexString("0a0461621102")), "ababababab");

    const std::string text = std::string(100'000, 'b') + "ingo";
    EXPECT_LT(compressor.Compress(text).size(), 6'000);
    EXPECT_EQ(compressor.Decompress(compressor.Compress(text)), text);
}

TEST(SnappyCompressor, RefusesDamagedBlocks) {
    const SnappyCompressor compressor;
    for (const char* damaged : {"", "03", "0361", "ffffffff0f", "0a0461621109"})
        EXPECT_ANY_THROW(compressor.Decompress(FromHexString(damaged))) << damaged;
}
