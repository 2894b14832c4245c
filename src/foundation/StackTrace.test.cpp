#include "foundation/StackTrace.h"

#include <gmock/gmock.h>

#include <vector>

namespace bingo {

using testing::ContainsRegex;

[[gnu::noinline]] int PullBallTest(const std::vector<int>& hopper) {
    return hopper.at(0);
}

[[gnu::noinline, gnu::nodebug, clang::disable_tail_calls]] void WithoutLines(std::string& trace) {
    trace = StackTrace();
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

// Reports are grouped by their trace, and a program lies at another address in each run.
TEST(StackTrace, HasOffsetsWhereLinesAreUnknown) {
    std::string trace;
    WithoutLines(trace);
    EXPECT_THAT(trace, ContainsRegex("^  at bingo::WithoutLines .\\+0x[0-9a-f]{1,3}.\n"));
}

}  // namespace bingo
