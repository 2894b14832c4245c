#include "foundation/Clock.h"

#include <gtest/gtest.h>

namespace bingo {

using namespace std::chrono_literals;

TEST(Clock, RealTimePaceFollowsTheSystemClock) {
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

TEST(Clock, DeviceTimeDoesNotAffectServerTime) {
    Clock clock(Clock::Pace::WithSteps, [] { return UnixEpoch + 100h; });
    EXPECT_EQ(clock.ServerNow(), UnixEpoch + 100h);  // not set yet

    clock.SetServerNow(UnixEpoch + 50h);
    clock.SetUtcNow(UnixEpoch + 1000h);
    EXPECT_EQ(clock.ServerNow(), UnixEpoch + 50h);
    clock.Skip(1h);
    EXPECT_EQ(clock.ServerNow(), UnixEpoch + 51h);
    EXPECT_EQ(clock.UtcNow(), UnixEpoch + 1001h);
    EXPECT_EQ(clock.RealTime(), 3600);
    clock.SetUtcNow(UnixEpoch + 2h);
    EXPECT_EQ(clock.UtcNow(), UnixEpoch + 2h);
}

TEST(Clock, LocalOffsetFollowsTheTimeZone) {
    setenv("TZ", "Here-5:30", 1);  // east of Greenwich
    tzset();
    EXPECT_EQ(Clock().LocalOffsetMinutes(), 330);
    unsetenv("TZ");
    tzset();
}

}  // namespace bingo
