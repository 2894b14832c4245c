#include "ui/UICallout.h"

#include "platform/scene/SceneTest.h"
#include "platform/widgets/Controls.h"

namespace bingo {

using CalloutTest = SceneTest;

TEST_F(CalloutTest, ShowsForAWhileOrUntilHidden) {
    SceneObject& object = Build(R"(
<Object Position="0,50" With="UICallout">
  <Sprite Name="Content"><Label Name="LabelCallout"/></Sprite>
</Object>)");
    UICallout& callout = *object.Find<UICallout>();
    const SceneObject& content = *callout.Content;
    EXPECT_FALSE(content.IsActive());

    callout.ShowAt({200, 100}, {0, 20}, "Opens at level 5", 3, true);
    EXPECT_EQ(content.WorldPosition(), (Vector2{200, 120}));
    PlayFor(2.9);
    EXPECT_TRUE(content.IsActive());
    PlayFor(0.2);
    EXPECT_FALSE(content.IsActive());

    callout.ShowAt({}, {}, "Five daubs", -1, false);
    PlayFor(20);
    Tap(Stage, {300, 300});
    EXPECT_TRUE(content.IsActive());
    callout.Hide();
    EXPECT_FALSE(content.IsActive());
}

TEST_F(CalloutTest, HidingTouchStillHasItsEffect) {
    SceneObject& object = Build(R"(
<Object With="UICallout">
  <Toggle Size="100"/>
  <Sprite Name="Content"><Label Name="LabelCallout"/></Sprite>
</Object>)");
    UICallout& callout = *object.Find<UICallout>();
    const Toggle& behind = *object.FindBelow<Toggle>();
    callout.ShowAt({}, {}, "Win this level", 0, true);
    EXPECT_TRUE(Tap(behind.Object()));
    EXPECT_TRUE(behind.GetValue());
    EXPECT_FALSE(callout.Content->IsActive());
}

}  // namespace bingo
