#include "app/time/Timers.h"

#include <gtest/gtest.h>

#include "app/time/ServiceTick.h"

namespace bingo {

TEST(CooldownCounter, ShortenedWaitEndsWithTheNextTick) {
    CooldownCounter counter;
    counter.Activate(10);
    counter.Tick(4);
    EXPECT_FLOAT_EQ(counter.Percentage, 0.4f);
    counter.AddTime(-8);
    EXPECT_EQ(counter.Maximum, 4);
    counter.Tick(0);
    EXPECT_TRUE(counter.IsPercentageMax());
}

TEST(CooldownCounter, ZeroWaitEndsAtOnce) {
    CooldownCounter counter;
    counter.Activate(0);
    counter.Tick(0.1);
    EXPECT_TRUE(counter.IsPercentageMax());
}

TEST(TickableThrottledTick, CallsBackOnEveryNthStep) {
    std::vector<std::int64_t> frames;
    ServiceTick tick;
    TickableThrottledTick throttled{.Throttle = 30, .Callback = [&] { frames.push_back(tick.Frame); }};
    tick.OnTick.Add({&throttled, &TickableThrottledTick::Tick});
    for (int i = 0; i < 70; ++i)
        tick.Tick(1.0 / 30);
    EXPECT_EQ(frames, (std::vector<std::int64_t>{30, 60}));
}

}  // namespace bingo
