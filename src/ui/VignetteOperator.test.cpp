#include "ui/VignetteOperator.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

using VignetteTest = SceneTest;

TEST_F(VignetteTest, HigherPowerLeavesMoreOfTheMiddleClear) {
    auto& vignette = *Build(R"(<VignetteOperator Size="400,200"/>)").Find<VignetteOperator>();
    const auto alphaAt = [&](Vector2 point) {
        DrawAll();
        return std::ranges::find(vignette.Vertices, point, &Vertex::Position)->Tint.Alpha;
    };
    EXPECT_EQ(alphaAt({0, 0}), 0);
    EXPECT_EQ(alphaAt({200, 100}), 255);
    EXPECT_NEAR(alphaAt({100, 50}), 64, 1);
    vignette.Power = 3;
    EXPECT_NEAR(alphaAt({100, 50}), 32, 1);
}

}  // namespace bingo
