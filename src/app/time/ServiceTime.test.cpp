#include "app/time/ServiceTime.h"

#include <gtest/gtest.h>

#include <vector>

namespace bingo {

TEST(ServiceTime, SendsAtOnceAndThenEverySecond) {
    Clock clock;
    EventBus bus;
    ServiceTime time(bus, clock);
    std::vector<std::int64_t> steps;
    const auto onTimeUpdated = [&](const ServiceTime::OnTimeUpdated&) { steps.push_back(clock.Steps()); };
    bus.AddListener<ServiceTime::OnTimeUpdated>(&onTimeUpdated);

    for (; clock.Steps() < 100; clock.AdvanceStep())
        time.Tick();
    EXPECT_EQ(steps, (std::vector<std::int64_t>{0, 30, 60, 90}));

    for (int i = 0; i < 65; ++i)
        clock.AdvanceStep();  // a gap of two seconds
    steps.clear();
    for (; clock.Steps() < 170; clock.AdvanceStep())
        time.Tick();
    EXPECT_EQ(steps, (std::vector<std::int64_t>{165, 166}));

    steps.clear();
    for (time.Deinit(); clock.Steps() < 300; clock.AdvanceStep())
        time.Tick();
    for (time.Init(2); clock.Steps() < 400; clock.AdvanceStep())
        time.Tick();
    EXPECT_EQ(steps, (std::vector<std::int64_t>{300, 360})) << "the ticks of the pause aren't caught up on";
}

}  // namespace bingo
