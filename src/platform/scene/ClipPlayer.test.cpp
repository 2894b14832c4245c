#include "platform/scene/ClipPlayer.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

// Counts the landings of the ball, and drops it after a hop.
class BallStack : public Component {
  public:
    void OnLanded() { ++Landed; }
    void OnHopped() { Object().FindBelow<ClipPlayer>()->Play("Drop"); }
    int Landed = 0;
};
FIELDS(BallStack, CALL(OnLanded), CALL(OnHopped))

class ClipPlayerTest : public SceneTest {
  protected:
    SceneObject& _stack = Build(R"(
<Object With="BallStack">
  <Object Name="Ball" With="ClipPlayer">
    <Sprite Name="Shine" Active="false"/>
    <Clip Name="Drop">
      <Track Field="Position.Y" Keys="0 100, 1 0"/>
      <Track Field="Scale" Keys="0 0.5, 1 1"/>
      <Track Target="Shine" Field="Active" Keys="0 0, 0.5 1"/>
      <Track Target="Shine" Field="Tint.Alpha" Keys="0 0, 1 255"/>
      <Call At="1" Operation="OnLanded"/>
    </Clip>
    <Clip Name="Rest"><Call At="0" Operation="OnLanded"/></Clip>
    <Clip Name="Hop"><Track Field="Position.Y" Keys="0 0, 0.5 100"/><Call At="0.5" Operation="OnHopped"/></Clip>
  </Object>
</Object>)");
    SceneObject& _ball = *_stack.FindChild("Ball");
    ClipPlayer& _player = *_ball.Find<ClipPlayer>();
    const BallStack& _landings = *_stack.Find<BallStack>();
};

TEST_F(ClipPlayerTest, AnimatesFieldsAndCallsOperations) {
    int ends = 0;
    const auto onFinished = [&] { ++ends; };
    _player.Finished.Add(&onFinished);
    _player.Play("Drop");
    EXPECT_EQ(_ball.Position.Y, 100);
    PlayFor(0.5);
    EXPECT_NEAR(_ball.Position.Y, 50, 0.01);
    EXPECT_NEAR(_ball.Scale.X, 0.75, 0.01);
    EXPECT_NEAR(_ball.Scale.Y, 0.75, 0.01);
    PlayFor(0.1);
    EXPECT_TRUE(_ball.FindChild("Shine")->IsActive());
    EXPECT_EQ(_landings.Landed + ends, 0);
    PlayFor(0.5);
    EXPECT_EQ(_ball.Position.Y, 0);
    EXPECT_EQ(_ball.FindChild("Shine")->Find<Sprite>()->Tint.Alpha, 255);
    EXPECT_EQ(_landings.Landed, 1);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(_player.IsPlaying());

    _player.Rewind();
    EXPECT_EQ(_ball.Position.Y, 100);
    _player.Play("Rest");
    Stage.Step();
    EXPECT_EQ(_landings.Landed, 2);
    EXPECT_TRUE(Logged.Texts.empty());
}

TEST_F(ClipPlayerTest, PlaysBackwardsAndLoops) {
    _player.Speed = -2;
    _player.Play("Drop");
    EXPECT_EQ(_ball.Position.Y, 0);
    PlayFor(0.6);
    EXPECT_EQ(_ball.Position.Y, 100);
    EXPECT_EQ(_landings.Landed, 0);

    _player.Speed = 1;
    _player.Loops = true;
    _player.Play("Drop");
    PlayFor(3.5);
    EXPECT_TRUE(_player.IsPlaying());
    EXPECT_EQ(_landings.Landed, 3);
}

TEST_F(ClipPlayerTest, TheLastCallMayPlayTheNextClip) {
    _player.Play("Hop");
    PlayFor(1);
    EXPECT_NEAR(_ball.Position.Y, 50, 0.01);
    PlayFor(1);
    EXPECT_EQ(_landings.Landed, 1);
}

TEST_F(ClipPlayerTest, StartsOverEachTimeItIsShown) {
    SceneObject& star = Build(R"(
<Sprite With="ClipPlayer" StartsByItself="true"><Clip><Track Field="Alpha" Keys="0 0, 1 1"/></Clip></Sprite>)");
    PlayFor(2);
    EXPECT_EQ(star.Alpha, 1);
    star.SetActive(false);
    star.SetActive(true);
    EXPECT_EQ(star.Alpha, 0);
    PlayFor(2);
    EXPECT_EQ(star.Alpha, 1);
}

TEST_F(ClipPlayerTest, ReportsUnknownClipsAndFields) {
    _player.Play("Jump");
    Build(R"(
<Sprite Name="Star" With="ClipPlayer" StartsByItself="true">
  <Clip Name="Turn"><Track Field="Rotatoin" Keys="0 0, 1 360"/></Clip>
</Sprite>)");
    EXPECT_EQ(Logged.Texts, (std::vector<std::string>{"Ball has no clip \"Jump\"",
                                                      "Star, clip \"Turn\": there is no Rotatoin"}));
}

TEST_F(ClipPlayerTest, RewindBeforePlayingShowsFirstClip) {
    _player.Rewind();
    EXPECT_EQ(_ball.Position.Y, 100);
}

TEST_F(ClipPlayerTest, ComponentNameSelectsTheField) {
    const SceneObject& lamp = Build(R"(
<Sprite With="AnimatedAlpha ClipPlayer" StartsByItself="true">
  <Clip><Track Field="AnimatedAlpha.Alpha" Keys="0.2"/></Clip>
</Sprite>)");
    Stage.Step();
    EXPECT_EQ(lamp.Find<Sprite>()->Tint.Alpha, 51);
    EXPECT_EQ(lamp.Alpha, 1);
}

}  // namespace bingo
