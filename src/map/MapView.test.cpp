#include "map/MapView.h"

#include "ui/UiTest.h"

namespace bingo {

class MapViewTest : public UiTest {
  protected:
    MapViewTest() {
        View.Clamp = {0, -5000};
        Map.Find<MapBounds>()->MapRanges = {{-1200, -1500}};
        Stage.Step();
    }
    void BeginAt(int position) {
        Map.Position.X = float(position);
        Stage.Step();
    }
    // Moves a finger by the distance in each of five frames, and keeps it down.
    void Drag(float distance) {
        Stage.Touch.Press({}, 0);
        for (int frame = 1; frame <= 5; ++frame) {
            Stage.Touch.Move({distance * float(frame), 0}, 0);
            Stage.Step();
        }
    }
    void Fling(float distance) {
        Drag(distance);
        Stage.Touch.Release(0);
    }

    SceneObject& Map = *Build(R"(
        <UiRoot>
          <ScrollView Name="Map" With="MapView MapBounds" IsHorizontal="true" IsVertical="false"
                      RestrictsWithinPanel="false"/>
        </UiRoot>)")
                            .FindChild("Map");
    MapView& View = *Map.Find<MapView>();
    ScrollView& List = *Map.Find<ScrollView>();
};

TEST_F(MapViewTest, DragNearAClampSpringsBack) {
    for (const auto [end, rest] : {std::pair(-30, -100), {-4950, -4900}, {-2000, -2000}}) {
        BeginAt(end + 100);
        Drag(0);
        Stage.Touch.Move({-100, 0}, 0);
        PlayFor(0.5);  // the finger holds still
        Stage.Touch.Release(0);
        PlayFor(2);
        EXPECT_NEAR(Map.Position.X, rest, 1);
    }
}

TEST_F(MapViewTest, AFlingStopsAtTheClamp) {
    BeginAt(-800);
    Fling(100);
    for (int frame = 0; frame < 60; ++frame) {
        Stage.Step();
        ASSERT_LE(Map.Position.X, 0);
    }
    EXPECT_EQ(Map.Position.X, 0);
    EXPECT_EQ(List.Momentum, Vector2());
}

TEST_F(MapViewTest, CrossesSkipRangesEitherWay) {
    for (const auto [start, speed, farSide] : {std::tuple(-1000, -20, -1500), {-1700, 20, -1200}}) {
        BeginAt(start);
        Fling(float(speed));
        for (int frame = 0; frame < 60 && List.MovementOverride; ++frame)
            Stage.Step();
        ASSERT_FALSE(List.MovementOverride);
        Fling(float(-5 * speed));  // tries to reverse, in vain
        PlayFor(2);
        EXPECT_NEAR(Map.Position.X, farSide, 2);
        EXPECT_TRUE(List.MovementOverride);
    }
}

TEST_F(MapViewTest, CentresFromWithinASkipRange) {
    BeginAt(-1150);
    Fling(-20);
    ASSERT_FALSE(List.MovementOverride);
    View.CentreOn({-700, 0}, 6, false);
    PlayFor(2);
    EXPECT_EQ(Map.Position.X, -700);
    EXPECT_TRUE(List.MovementOverride);
}

TEST_F(MapViewTest, CentresPastASkipRangeDuringADrag) {
    BeginAt(-700);
    Drag(-20);
    View.CentreOn({-4000, 0}, 6, false);
    for (int frame = 6; frame <= 60; ++frame) {
        Stage.Touch.Move({-20 * float(frame), 0}, 0);
        Stage.Step();
    }
    EXPECT_LE(Map.Position.X, -3900);
}

TEST_F(MapViewTest, CentringIgnoresALateFling) {
    BeginAt(-2000);
    Drag(-20);
    View.CentreOn({-3000, 0}, 6, false);
    Stage.Touch.Move({-120, 0}, 0);
    Stage.Step();
    Stage.Touch.Release(0);
    PlayFor(3);
    EXPECT_EQ(Map.Position.X, -3000);
}

TEST_F(MapViewTest, FillsTheScreenAfterAResize) {
    BeginAt(-3000);
    Screen.Width = 1866;
    Stage.Step();
    EXPECT_EQ(Map.Find<Panel>()->WindowCorners()[0], Vector2(-933, -400));
    EXPECT_EQ(Map.Find<Panel>()->WindowCorners()[2], Vector2(933, 400));
}

}  // namespace bingo
