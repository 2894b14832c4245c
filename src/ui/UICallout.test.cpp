#include "ui/UICallout.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

using CalloutTest = SceneTest;

TEST_F(CalloutTest, TellsForAWhileOrUntilItIsHidden) {
    SceneObject& object = Build(R"(
<Object Position="0,50" With="UICallout">
  <Widget Name="Blocker"/>
  <Sprite Name="Content"><Label Name="LabelCallout"/></Sprite>
</Object>)");
    UICallout& callout = *object.Find<UICallout>();
    const SceneObject& content = *callout.Content;
    EXPECT_FALSE(content.IsActive());

    callout.ShowAt({200, 100}, {0, 20}, "Opens at level 5", 3, true);
    EXPECT_EQ(content.WorldPosition(), (Vector2{200, 120}));
    EXPECT_TRUE(callout.Blocker->IsActive());
    PlayFor(2.9);
    EXPECT_TRUE(content.IsActive());
    PlayFor(0.2);
    EXPECT_FALSE(content.IsActive() || callout.Blocker->IsActive());

    callout.ShowAt({}, {}, "Five daubs", -1, false);
    EXPECT_FALSE(callout.Blocker->IsActive());
    PlayFor(20);
    EXPECT_TRUE(content.IsActive());
    callout.Hide();
    EXPECT_FALSE(content.IsActive());
}

}  // namespace bingo
