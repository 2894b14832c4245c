#include "platform/drawing/Studio.h"

#include <gtest/gtest.h>

namespace bingo {

const auto Dot = std::make_shared<const TextAsset>(
    "dot.svg",
    R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"><rect width="8" height="8" fill="#27AE55"/></svg>)");

TEST(Studio, RendersWithAndWithoutThreads) {
    for (const int threads : {0, 3}) {
        Studio studio(threads);
        std::vector<std::shared_ptr<Studio::Drawing>> orders;
        for (int side = 1; side <= 100; ++side)
            orders.push_back(studio.Order(Dot, side, side, Shade::Colour));
        for (int side = 100; side >= 1; --side) {
            const Pixels pixels = orders[side - 1]->Take().Read();
            ASSERT_EQ(pixels.Width, side);
            ASSERT_EQ(pixels.Data.back(), 0xFF27AE55);
        }
    }
}

// Until an order is done, a window shows a blurred sketch.
TEST(Studio, FinishesOrdersBeforeTheyAreTaken) {
    Studio studio(2);
    const auto order = studio.Order(Dot, 8, 8, Shade::Colour);
    for (int i = 0; i < 60'000 && !order->IsDone(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_TRUE(order->IsDone());
}

TEST(Studio, ClosesWithPendingOrders) {
    Studio studio(2);
    for (int i = 0; i < 100; ++i)
        studio.Order(Dot, 300, 300, Shade::Grey);
}

}  // namespace bingo
