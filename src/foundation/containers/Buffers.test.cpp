#include "foundation/containers/Buffers.h"

#include <gtest/gtest.h>

#include "foundation/LogTest.h"

namespace bingo {

TEST(CyclicBuffer, ReturnsItsItemsInTurn) {
    const LogTest log;
    CyclicBuffer<char> buffer(3);
    EXPECT_EQ(buffer.Next(), '\0');
    for (const char item : {'a', 'b', 'c', 'd'})
        buffer.Push(item);
    EXPECT_EQ(log.Texts.size(), 1u) << "the fourth is dropped";

    EXPECT_EQ((std::string{buffer.Next(), buffer.Next(), buffer.Next(), buffer.Next(), buffer.Next()}),
              "abcab");
    EXPECT_EQ(buffer.Pop(), 'c') << "the newest item, though it was next";
    EXPECT_EQ((std::string{buffer.Next(), buffer.Next(), buffer.Pop(), buffer.Pop()}), "baba");
    EXPECT_EQ(buffer.Pop(), '\0');
}

TEST(RingBuffer, DropsNewItemsWhenFull) {
    const LogTest log;
    RingBuffer<char> buffer(2);
    for (const char item : {'a', 'b', 'c'})
        buffer.Enqueue(item);
    EXPECT_EQ(log.Texts.size(), 1u);
    EXPECT_EQ(buffer.Dequeue(), 'a');
    buffer.Enqueue('d');
    EXPECT_EQ((std::string{buffer.Dequeue(), buffer.Dequeue()}), "bd");
    EXPECT_EQ(buffer.Dequeue(), '\0');

    RingBuffer<char> none(0);
    none.Enqueue('a');
    EXPECT_TRUE(none.IsEmpty() && none.IsFull());
}

}  // namespace bingo
