#include "app/time/AsyncOperationRunner.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(AsyncOperationRunner, RunsOneAtATimeAndKeepsTheResult) {
    const auto collect = []() -> Routine<> { co_return; };
    const auto fail = []() -> Routine<> {
        throw std::range_error("refused");
        co_return;
    };
    RoutineRunner async;
    AsyncOperationRunner runner(async);
    EXPECT_TRUE(runner.TryRun(fail));
    EXPECT_FALSE(runner.TryRun(collect));
    async.Step();
    EXPECT_FALSE(runner.IsRunning() || runner.IsComplete());
    EXPECT_THROW(std::rethrow_exception(runner.Exception()), std::range_error);

    EXPECT_TRUE(runner.TryRun(collect));
    EXPECT_FALSE(runner.Exception());
    AsyncOperationRunner(async).TryRun(collect);  // destroyed before its routine runs
    async.Step();
    EXPECT_TRUE(runner.IsComplete());
}

}  // namespace bingo
