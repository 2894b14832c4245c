#include "platform/scene/Curves.h"

#include <gtest/gtest.h>

#include "foundation/fields/Convert.h"

namespace bingo {

TEST(Curves, EasingsKeepStartAndEnd) {
    for (const auto& [name, value] : TypeOf<Easing>().Names) {
        EXPECT_NEAR(Ease(Easing(value), 0), 0, 1e-6) << name;
        EXPECT_NEAR(Ease(Easing(value), 1), 1, 1e-6) << name;
    }
    EXPECT_LT(Ease(Easing::EaseIn, 0.5f), 0.5f);
    EXPECT_GT(Ease(Easing::EaseOut, 0.5f), 0.5f);
    EXPECT_GT(Ease(Easing::Overshoot, 0.6f), 1.05f);
    // BounceIn first reaches its end at 0.36, and is below it again at 0.5.
    EXPECT_LT(Ease(Easing::BounceIn, 0.5f), Ease(Easing::BounceIn, 0.36f));
}

TEST(Curves, PassThroughTheirKeys) {
    const Curve curve = *FromText<Curve>("0.5 10, 1 20, 2 0 EaseIn");
    const std::pair<float, float> cases[] = {{0, 10}, {0.5f, 10}, {0.75f, 15}, {1, 20}, {2, 0}, {9, 0}};
    for (const auto& [time, value] : cases)
        EXPECT_NEAR(curve.At(time), value, 1e-4) << time;
    EXPECT_GT(curve.At(1.5f), 10);
    EXPECT_EQ(curve.Length(), 2);
    EXPECT_EQ(FromText<Curve>("0.7")->At(5), 0.7f);

    const Gradient gradient = *FromText<Gradient>("0 #000000, 1 #FF000000");
    EXPECT_EQ(gradient.At(0.5f), (Colour{128, 0, 0, 128}));
    for (const char* mistake : {"", "a", "0 1, 2", "0 1 Eazy", "1 0, 0 1", "0 1 EaseIn 2"})
        EXPECT_FALSE(FromText<Curve>(mistake)) << mistake;
}

}  // namespace bingo
