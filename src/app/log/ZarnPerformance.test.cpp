#include "app/log/ZarnPerformance.h"

#include <gtest/gtest.h>

#include "app/log/HostPerformance.h"

namespace bingo {

TEST(ZarnPerformance, CollectsMeasurements) {
    auto& timers = ZarnPerformance::KeyTimerMap;
    ZarnPerformance::TimerStop("never started");
    EXPECT_TRUE(timers.empty());

    ZarnPerformance::TimerStart("deal");
    ZarnPerformance::TimerStop("deal");
    const double first = timers["deal"].TimeLast;
    EXPECT_EQ(timers["deal"].TimeMin, first);
    EXPECT_EQ(timers["deal"].TimeMax, first);

    ZarnPerformance::TimerStop("deal");  // the timer isn't running
    EXPECT_EQ(timers["deal"].Count, 2);
    EXPECT_EQ(timers["deal"].TimeMin, 0);
    EXPECT_EQ(timers["deal"].TimeSum, first);

    ZarnPerformance::TimerStart("deal", true);
    EXPECT_EQ(timers["deal"].Count, 0);
    timers.clear();
}

TEST(HostPerformance, CountsFramesPerSecond) {
    Clock clock;
    HostPerformance performance(clock);
    for (int i = 0; i < 30; ++i)
        clock.AdvanceStep();
    clock.FrameCount = 60;
    performance.Tick();
    EXPECT_EQ(performance.FpsLast, 60);
}

}  // namespace bingo
