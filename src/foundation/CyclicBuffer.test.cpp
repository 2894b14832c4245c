#include "foundation/CyclicBuffer.h"

#include <gtest/gtest.h>

#include "foundation/LogTest.h"

namespace bingo {

TEST(CyclicBuffer, HandsOutItsItemsInTurn) {
    CyclicBuffer<char> buffer(3);
    EXPECT_EQ(buffer.Next(), '\0');
    for (const char item : {'A', 'B', 'C'})
        buffer.Push(item);

    std::string items;
    for (int i = 0; i < 5; ++i)
        items += buffer.Next();
    EXPECT_EQ(items, "ABCAB");

    EXPECT_EQ(buffer.Pop(), 'C');  // whose turn it was
    EXPECT_EQ(buffer.Next(), 'B');
    EXPECT_EQ(buffer.Next(), 'A');
}

TEST(CyclicBuffer, FullOneDropsAndSaysSo) {
    LogTest log;
    CyclicBuffer<char> buffer(1);
    buffer.Push('A');
    buffer.Push('B');
    EXPECT_EQ(log.Texts.size(), 1);
    EXPECT_EQ(buffer.Count(), 1);
    EXPECT_EQ(buffer.Next(), 'A');
}

}  // namespace bingo
