#include "app/time/TimedActionQueue.h"

#include <gtest/gtest.h>

#include <string>

namespace bingo {

TEST(TimedActionQueue, RunsDueActionsInOrder) {
    TimedActionQueue queue(8);
    std::string log;
    queue.Enqueue([&] { log += "late "; }, 7.5);
    queue.Enqueue([&] { log += "now "; }, 5.0);
    queue.Enqueue([&] { log += "early "; }, 1.0);
    queue.Execute(5.0);
    EXPECT_EQ(log, "early now ");
    EXPECT_EQ(queue.Count(), 1);
}

TEST(TimedActionQueue, ActionMayEnqueueAnEarlierOne) {
    TimedActionQueue queue(8);
    std::string log;
    queue.Enqueue(
        [&] {
            log += "ball ";
            queue.Enqueue([&] { log += "daub "; }, 0);
        },
        1.0);
    queue.Execute(1.0);
    EXPECT_EQ(log, "ball daub ");
    EXPECT_EQ(queue.Count(), 0);
}

}  // namespace bingo
