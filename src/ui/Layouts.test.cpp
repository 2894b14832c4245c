#include "ui/Layouts.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

using LayoutsTest = SceneTest;

TEST_F(LayoutsTest, NextButtonLiesOppositeTheGuide) {
    const SceneObject& object = Build(R"(
<Object With="OnboardingLayout" LayoutType="TopRight">
  <Object Name="PippetContainer"/><Object Name="TextContainer"/><Widget Name="Next" With="SideAnchor"/>
</Object>)");
    SceneObject& text = Build(R"(<Label Position="70,70"/>)");
    const auto& layout = *object.Find<OnboardingLayout>();
    layout.SetLayout(nullptr, &text, *object.FindBelow<SideAnchor>());

    EXPECT_TRUE(layout.PippetContainer->Children().empty());
    EXPECT_EQ(text.Parent(), layout.TextContainer.Get());
    EXPECT_EQ(text.Position, Vector2());
    EXPECT_NEAR(object.FindChild("Next")->Position.X, -640 + 128, 0.01);
    EXPECT_EQ(object.FindChild("Next")->Position.Y, -400);
}

TEST_F(LayoutsTest, RowsOfItemsMeetAtTheirSeparator) {
    SceneObject& left = Build(R"(<Object><Sprite/><Grid Cell="100"/></Object>)");
    SceneObject& right = Build(R"(<Object><Sprite/><Grid Cell="100"/></Object>)");
    const ItemLayoutHelper row{left.FindBelow<Grid>(),
                               right.FindBelow<Grid>(),
                               left.FindBelow<Sprite>(),
                               right.FindBelow<Sprite>(),
                               &left,
                               &right,
                               &Build("<Object/>")};

    row.DoLayout(false, 3, 0, 200, 40);
    EXPECT_EQ(row.LeftBackground->Size.X, 340);
    EXPECT_EQ(row.LeftGrid->Object().Position.X, -100);

    row.DoLayout(true, 3, 1, 200, 40, 20);
    EXPECT_EQ(row.RightBackground->Size.X, 200);
    EXPECT_EQ(row.Separator->Position.X, 70);
    EXPECT_EQ(row.LeftGrid->Object().WorldPosition().X, 60 - 270);
    EXPECT_EQ(row.RightGrid->Object().WorldPosition().X, 80 + 100);  // a single item is centred
    row.DoLayout(true, 3, 2, 200, 40, 20);
    EXPECT_EQ(row.RightGrid->Object().Position.X, 70);
}

}  // namespace bingo
