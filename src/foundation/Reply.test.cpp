#include "foundation/Reply.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

namespace bingo {

TEST(Reply, EachReplyEndsOneWait) {
    const Reply<std::optional<int>> reply;
    reply(7);
    Routine<std::optional<int>> first = reply.Wait(), second = reply.Wait();
    ASSERT_FALSE(first.Advance());
    EXPECT_EQ(first.Result(), 7);

    EXPECT_TRUE(second.Advance());
    reply.With(std::nullopt)();
    ASSERT_FALSE(second.Advance());
    EXPECT_EQ(second.Result(), std::nullopt);
}

TEST(Reply, MayComeAfterTheRoutineHasEnded) {
    Clock time;
    std::function<void(std::string)> callback;
    const auto ask = [&]() -> Routine<std::optional<std::string>> {
        const Reply<std::string> reply;
        callback = reply;
        co_return co_await reply.WaitAtMost(time, 2);
    };
    {
        auto flow = ask();
        while (flow.Advance())
            time.AdvanceStep();
        EXPECT_EQ(time.Steps(), 2 * Clock::StepsPerSecond);
        EXPECT_EQ(flow.Result(), std::nullopt);
    }
    callback("the sanitizer would report a dangling callback");
}

}  // namespace bingo
