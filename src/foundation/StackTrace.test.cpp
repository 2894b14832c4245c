#include "foundation/StackTrace.h"

#include <gmock/gmock.h>

#include <vector>

namespace bingo {

using testing::ContainsRegex;

[[gnu::noinline]] int PullBallTest(const std::vector<int>& hopper) {
    return hopper.at(0);
}

TEST(StackTrace, FindsTheOriginOfRethrownExceptions) {
    std::exception_ptr kept;
    try {
        PullBallTest({});
    } catch (...) {
        kept = std::current_exception();
    }
    try {
        std::rethrow_exception(kept);
    } catch (const std::exception& error) {
        EXPECT_THAT(StackTraceOf(error), ContainsRegex("at bingo::PullBallTest .StackTrace.test.cpp:12"));
        EXPECT_EQ(StackTraceOf(std::runtime_error("never thrown")), "");
    }
    EXPECT_THAT(StackTrace(), ContainsRegex("^  at bingo::StackTrace_Finds"));
}

}  // namespace bingo
