#include "foundation/CountAllocations.h"
#include "main/GameTest.h"
#include "platform/drawing/Window.h"

namespace bingo {

TEST_F(GameTest, IdleMapAllocatesNothing) {
    Window window("", {.Width = 320, .Height = 200, .IsHeadless = true}, ThisDevice);
    ShownOn = &window.Screen();
    Start({.Progress = 29});
    const auto countAllocations = [&](int seconds) {
        const int before = Allocations;
        for (int frame = 0; frame < seconds * Clock::StepsPerSecond; ++frame) {
            Step();
            if (frame % 5 == 0)
                window.Draw(Game->Stage());
        }
        return Allocations - before;
    };
    countAllocations(11);  // until each digit was drawn, which allocates once
    EXPECT_EQ(countAllocations(20), 0);
    Kill();
}

}  // namespace bingo
