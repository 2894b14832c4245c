#include "foundation/containers/PriorityQueue.h"

#include <gtest/gtest.h>

#include <memory>

#include "foundation/LogTest.h"

namespace bingo {

std::string ExtractAll(PriorityQueue<char>& queue) {
    std::string values;
    while (const auto node = queue.TryExtractMin())
        values += node->Value;
    return values;
}

TEST(PriorityQueue, SmallestPriorityComesFirst) {
    PriorityQueue<char> queue(16);
    for (const char c : std::string("lucky bingo"))
        queue.Add(c, c);
    EXPECT_EQ(queue.TryPeek()->Value, ' ');
    EXPECT_EQ(ExtractAll(queue), " bcgiklnouy");
    EXPECT_FALSE(queue.TryPeek());
}

TEST(PriorityQueue, EqualPrioritiesHaveAFixedOrder) {
    PriorityQueue<char> queue(26);
    std::string values;
    for (int i = 0; i < 26; ++i) {
        queue.Add(static_cast<char>('a' + i), i * 7 % 4);
        if (i % 5 == 4)
            values += queue.TryExtractMin()->Value;
    }
    EXPECT_EQ(values + ExtractAll(queue), "aeimquyhpxldtscgowkvjfrznb");
}

TEST(PriorityQueue, FullQueueDropsAndWarns) {
    LogTest log;
    PriorityQueue<std::unique_ptr<int>> queue(1);
    queue.Add(std::make_unique<int>(1), 5);
    queue.Add(std::make_unique<int>(2), 1);
    EXPECT_EQ(log.Texts.size(), 1);
    EXPECT_EQ(queue.Pooled(), 0);
    EXPECT_EQ(*queue.TryExtractMin()->Value, 1);
    EXPECT_EQ(queue.Pooled(), 1);
    EXPECT_FALSE(queue.TryExtractMin());
}

}  // namespace bingo
