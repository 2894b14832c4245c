#include "foundation/saving/ObfuscatedInt.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstring>

using namespace bingo;

TEST(ObfuscatedInt, HidesItsValue) {
    using Memory = std::array<std::int32_t, sizeof(ObfuscatedInt) / sizeof(std::int32_t)>;
    ObfuscatedInt coins = 123'456;
    Memory before{};
    for (int i = 0; i < 100; ++i) {
        coins = 123'456;
        EXPECT_EQ(coins, 123'456);
        Memory memory;
        std::memcpy(memory.data(), &coins, sizeof coins);
        EXPECT_EQ(std::ranges::count(memory, 123'456), 0);
        EXPECT_NE(memory, before);
        before = memory;
    }
    const ObfuscatedInt copy = coins;
    coins = coins - 1'000'000;
    EXPECT_EQ(coins, -876'544);
    EXPECT_EQ(copy, 123'456);
    EXPECT_EQ(ObfuscatedInt(0b0110, 0b0011), 0b0101);
}
