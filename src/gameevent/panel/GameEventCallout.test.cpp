#include "gameevent/panel/GameEventCallout.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

using GameEventCalloutTest = SceneTest;

TEST_F(GameEventCalloutTest, TapHidesItOnlyWhenFullyShown) {
    GameEventCallout& callout = *Build(R"(
        <GameEventCallout ClipOnShow="In" ClipOnHide="Out">
          <Object Name="Blocker" Active="false"/>
          <Object Name="Callout" Active="false"/>
          <ClipPlayer Name="Animation">
            <Clip Name="In"><Track Field="Alpha" Keys="0 0, 0.3 1"/></Clip>
            <Clip Name="Out"><Track Field="Alpha" Keys="0 1, 0.3 0"/></Clip>
          </ClipPlayer>
        </GameEventCallout>)")
                                     .Find<GameEventCallout>();
    callout.Show();
    callout.HandleOnBlockerClicked();
    PlayFor(0.5);
    EXPECT_TRUE(callout.Callout->IsActive() && callout.Blocker->IsActive());

    callout.HandleOnBlockerClicked();
    PlayFor(0.1);
    EXPECT_TRUE(callout.Callout->IsActive() && !callout.Blocker->IsActive());
    PlayFor(0.4);
    EXPECT_FALSE(callout.Callout->IsActive());
}

}  // namespace bingo
