#include "platform/widgets/Layout.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

class LayoutTest : public SceneTest {
  protected:
    static std::string Places(const SceneObject& parent) {
        std::string places;
        for (auto& child : parent.Children())
            if (child->IsActive())
                places += fmt::format("{},{} ", child->Position.X + 0.0f, child->Position.Y + 0.0f);
        return places;
    }
};

TEST_F(LayoutTest, GridFillsItsCells) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "0,0 10,0 20,0 30,0 40,0 "},
        {R"(PerLine="2")", "0,0 10,0 0,-20 10,-20 0,-40 "},
        {R"(Arrangement="Vertical")", "0,0 0,-20 0,-40 0,-60 0,-80 "},
        {R"(Arrangement="Vertical" PerLine="3")", "0,0 0,-20 0,-40 10,0 10,-20 "},
        {R"(Pivot="Center" PerLine="9")", "-20,0 -10,0 0,0 10,0 20,0 "},
        {R"(Pivot="BottomRight" PerLine="3")", "-20,20 -10,20 0,20 -20,0 -10,0 "},
        {R"(KeepsGaps="true")", "0,0 10,0 30,0 40,0 50,0 "},
    };
    for (const auto& [attributes, places] : cases) {
        const SceneObject& grid =
            Build(std::string("<Object With=\"Grid\" Cell=\"10,20\" ") + attributes + R"(>
  <Sprite/><Sprite/><Sprite Active="false"/><Sprite/><Sprite/><Sprite/></Object>)");
        Stage.Step();
        EXPECT_EQ(Places(grid), places) << attributes;
    }
}

TEST_F(LayoutTest, GridCanBeFilledWhileHidden) {
    const SceneObject& grid = Build(R"(
<Object With="Grid" Cell="10,20" Active="false"><Sprite/><Sprite Name="Second"/></Object>)");
    grid.Find<Grid>()->Reposition();
    EXPECT_EQ(grid.FindChild("Second")->Position.X, 10);
}

TEST_F(LayoutTest, TableFitsRowsAndColumnsToTheirContent) {
    const SceneObject& table = Build(R"(
<Object With="Table" Columns="2" Padding="5,3">
  <Widget Size="40,10"/><Widget Size="99" Active="false"/><Widget Size="20,30" Pivot="TopLeft"/>
  <Object><Widget Size="60,20" Position="30,0"/></Object><Widget Size="20,20"/>
</Object>)");
    Stage.Step();
    EXPECT_EQ(Places(table), "25,-8 75,-3 5,-49 85,-49 ");
}

TEST_F(LayoutTest, AnchorsFollowTheScreenButAllowTweens) {
    const SceneObject& root = Build(R"(
<UiRoot DesignHeight="400">
  <Sprite Name="Pause" With="SideAnchor" Side="TopRight" Offset="-20,-20"/>
  <Widget Name="Bar" With="RectAnchors" Left="0,10" Right="0.5" Bottom="1,-50" Pivot="Left"/>
</UiRoot>)");
    SceneObject& pause = *root.FindChild("Pause");
    EXPECT_EQ(pause.Position, (Vector2{300, 180}));
    EXPECT_EQ(root.FindChild("Bar")->Find<Widget>()->Size, (Vector2{310, 50}));
    EXPECT_EQ(root.FindChild("Bar")->Position, (Vector2{-310, 175}));

    pause.Position = {300, 250};  // comes in from above
    Stage.Step();
    EXPECT_EQ(pause.Position, (Vector2{300, 250}));
    Screen.Width = 1200;
    Stage.Step();
    EXPECT_EQ(pause.Position, (Vector2{280, 180}));
    EXPECT_EQ(root.FindChild("Bar")->Find<Widget>()->Size.X, 290);
}

TEST_F(LayoutTest, AnchorsToAnotherWidget) {
    const SceneObject& root = Build(R"(
<Object>
  <Widget Name="Card" Position="100,0" Size="200,300"/>
  <Sprite Name="Badge" With="SideAnchor" Target="Card" Side="BottomRight" Share="-0.1,0"/>
  <Widget Name="Gap" With="RectAnchors" Right.Target="Card" Right="0" Target="Badge"/>
  <Widget Name="Rest" With="RectAnchors" Right.Target="Badge" Right="0" Target="Card"/>
</Object>)");
    EXPECT_EQ(root.FindChild("Gap")->Find<Widget>()->Size.X, 0);
    EXPECT_EQ(root.FindChild("Rest")->Find<Widget>()->Size.X, 180);
    SceneObject& badge = *root.FindChild("Badge");
    EXPECT_EQ(badge.Position, (Vector2{180, -150}));
    root.FindChild("Card")->Position.X = 0;
    Stage.Step();
    EXPECT_EQ(badge.Position, (Vector2{80, -150}));
}

}  // namespace bingo
