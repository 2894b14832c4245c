#include "platform/scene/Tweens.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

class TweensTest : public SceneTest {
  protected:
    SceneObject& _object = Build(R"(<Sprite Image="a" Position="10,0"/>)");
};

TEST_F(TweensTest, StartFromTheCurrentValue) {
    int calls = 0;
    Tween& tween = StartTween<TweenPosition>(_object, 1, {110, 0}, Easing::Linear);
    tween.Then = [&] { ++calls; };
    PlayFor(0.5);
    EXPECT_NEAR(_object.Position.X, 60, 0.1);
    EXPECT_EQ(calls, 0);

    // Reversing takes as long as the tween has played.
    tween.PlayReverse();
    PlayFor(0.3);
    EXPECT_NEAR(_object.Position.X, 30, 0.1);
    PlayFor(0.2);
    EXPECT_EQ(_object.Position.X, 10);
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(tween.IsPlaying());
}

TEST_F(TweensTest, NewTweenReplacesTheOldOne) {
    int first = 0;
    int second = 0;
    StartTween<TweenScale>(_object, 1, {3, 3}, Easing::Linear).Then = [&] { ++first; };
    PlayFor(0.5);
    StartTween<TweenScale>(_object, 0.25f, {1, 1}, Easing::Linear).Then = [&] {
        ++second;
        StartTween<TweenScale>(_object, 0, {5, 5});  // may start the next tween
        EXPECT_EQ(_object.Scale.X, 5);               // applies at once, without a duration
    };
    EXPECT_NEAR(_object.Scale.X, 2, 0.01);
    PlayFor(2);
    EXPECT_EQ(first, 0);
    EXPECT_EQ(second, 1);
    EXPECT_EQ(_object.Components().size(), 2u);
}

TEST_F(TweensTest, DelayMayBeCutShort) {
    Tween& tween = StartTween<TweenAlpha>(_object, 0.5f, 0, Easing::Linear, 2);
    PlayFor(1);
    EXPECT_EQ(_object.Alpha, 1);
    tween.Delay = 0;
    PlayFor(0.5);
    EXPECT_EQ(_object.Alpha, 0);

    StartTween<TweenAlpha>(_object, 0.5f, 1, Easing::Linear, 2);  // waits for its whole delay again
    PlayFor(1.9);
    EXPECT_EQ(_object.Alpha, 0);
}

TEST_F(TweensTest, TemplateTweensStartByThemselves) {
    const SceneObject& button = Build(R"(
<Sprite With="TweenScale" To="1.03" Duration="0.8" Method="EaseInOut" Repeat="PingPong"/>)");
    PlayFor(0.8);
    EXPECT_NEAR(button.Scale.X, 1.03, 0.001);
    PlayFor(0.8);
    EXPECT_NEAR(button.Scale.X, 1, 0.001);
    PlayFor(7.2);
    EXPECT_NEAR(button.Scale.X, 1.03, 0.001);
}

TEST_F(TweensTest, TemplateTweensLoopAndWait) {
    const SceneObject& wheel = Build(R"(<Sprite With="TweenRotation" To="360" Repeat="Loop"/>)");
    const SceneObject& icon = Build(R"(<Sprite With="TweenScale" From="0.4" Delay="1" Duration="0.5"/>)");
    PlayFor(0.9);
    EXPECT_EQ(icon.Scale.X, 0.4f);
    PlayFor(1.6);
    EXPECT_EQ(icon.Scale.X, 1);
    EXPECT_NEAR(wheel.Rotation, 180, 1);
}

TEST_F(TweensTest, RoutinesCanWaitForTheEnd) {
    std::string log;
    SceneObject& popup = Build("<Object/>");
    Stage.Routines.Enqueue([&]() -> Routine<> {
        co_await TweenEnd(&StartTween<TweenAlpha>(_object, 0.5f, 0));
        log += "faded ";
        co_await TweenEnd(&StartTween<TweenAlpha>(popup, 5, 0));
        log += "hidden ";
        co_await TweenEnd(&StartTween<TweenAlpha>(_object, 5, 1));
        log += "gone";
    });
    PlayFor(0.4);
    EXPECT_EQ(log, "");
    PlayFor(0.3);
    EXPECT_EQ(log, "faded ");
    popup.SetActive(false);  // ends the wait too
    PlayFor(0.1);
    EXPECT_EQ(log, "faded hidden ");
    _object.Destroy();
    PlayFor(0.1);
    EXPECT_EQ(log, "faded hidden gone");
}

TEST_F(TweensTest, CountsInGroupedNumbers) {
    SceneObject& score = Build(R"(<Label Caption="0"/>)");
    StartTween<UITweenLabelValue>(score, 1, 12480, Easing::Linear);
    PlayFor(0.5);
    EXPECT_EQ(score.Find<Label>()->Caption, "6,240");
    PlayFor(0.5);
    EXPECT_EQ(score.Find<Label>()->Caption, "12,480");

    // A float would lose the last digit.
    SceneObject& balance =
        Build(R"(<Label With="UITweenLabelValue" Prefix="+" Suffix="!" StartsByItself="false"/>)");
    StartTween<UITweenLabelValue>(balance, 0, 16'777'217);
    EXPECT_EQ(balance.Find<Label>()->Caption, "+16,777,217!");
}

TEST_F(TweensTest, FormatsCountsAsConfigured) {
    struct Case {
        bool RoundToInt, Delimited;
        double Value;
        const char* Text;
    };
    const Label& label = *Build("<Label With=\"UITweenLabelValue\"/>").Find<Label>();
    auto& count = *label.Object().Find<UITweenLabelValue>();
    for (const Case& each : {Case{true, true, 1234.5, "1,234"},
                             {true, false, 1235.5, "1236"},
                             {false, true, 1234.567, "1,234.56"},
                             {false, true, 0.999, "0.99"},
                             {false, true, -0.29, "-0.29"},
                             {false, false, 1234.5, "1234.5"}}) {
        count.RoundToInt = each.RoundToInt;
        count.Delimited = each.Delimited;
        UITweenLabelValue::Begin(label, each.Value, 0, 0);
        EXPECT_EQ(label.Caption, each.Text);
    }
}

TEST_F(TweensTest, CountNeverBouncesAndCanBeCutShort) {
    const Label& label = *Build("<Label/>").Find<Label>();
    UITweenLabelValue& count = UITweenLabelValue::Begin(label, 300, 100, 1);
    count.Method = Easing::BounceOut;
    EXPECT_EQ(label.Caption, "100");
    PlayFor(0.5);
    EXPECT_EQ(label.Caption, "200");
    count.Complete();
    Stage.Step();
    EXPECT_EQ(label.Caption, "300");
    EXPECT_TRUE(count.IsComplete());
}

TEST_F(TweensTest, StopsAllTweensOfOneObject) {
    TweenPosition& below = StartTween<TweenPosition>(_object.AddChild("Price"), 1, {0, 60}, Easing::Linear);
    StartTween<TweenPosition>(_object, 1, {110, 0}, Easing::Linear).Then = [&] { _object.Destroy(); };
    StartTween<TweenAlpha>(_object, 1, 0, Easing::Linear);
    PlayFor(0.5);
    StopTweens(_object);
    PlayFor(1);
    EXPECT_NEAR(_object.Position.X, 60, 0.1);
    EXPECT_NEAR(_object.Alpha, 0.5, 0.01);
    EXPECT_EQ(below.Object().Position.Y, 60);

    SceneObject& other = Build("<Object/>");
    StartTween<TweenScale>(other, 1, {3, 3});
    StopTweens(other);  // before its first frame
    PlayFor(1);
    EXPECT_EQ(other.Scale.X, 1);
}

}  // namespace bingo
