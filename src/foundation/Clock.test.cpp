#include "foundation/Clock.h"

#include <gtest/gtest.h>

namespace bingo {

using namespace std::chrono_literals;

TEST(Clock, FollowsACorrectionOfTheSystemsClockOnlyInRealTime) {
    static Date systemNow;
    systemNow = UnixEpoch + 100h;
    Clock watched(Clock::Pace::RealTime, [] { return systemNow; });
    Clock stepped(Clock::Pace::WithSteps, [] { return systemNow; });

    systemNow = UnixEpoch + 90h;
    for (int step = 0; step < Clock::StepsPerSecond; ++step)
        stepped.AdvanceStep();
    EXPECT_EQ(watched.UtcNow(), UnixEpoch + 90h);
    EXPECT_EQ(stepped.UtcNow(), UnixEpoch + 100h + 1s);

    watched.SetUtcNow(UnixEpoch + 500h);
    systemNow = systemNow + 1h;
    EXPECT_EQ(watched.UtcNow(), UnixEpoch + 501h);
}

}  // namespace bingo
