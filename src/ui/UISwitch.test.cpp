#include "ui/UISwitch.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

class SwitchTest : public SceneTest {
  protected:
    void Slide(float from, float to) {
        Stage.Touch.Press({from, 0});
        Stage.Touch.Move({to, 0});
        EXPECT_LE(std::abs(_handle.Position.X), 40);  // stays on its track
        Stage.Touch.Release();
        PlayFor(1);
    }
    SceneObject& _object = Build(R"(<UISwitch Size="120,40"><Sprite Name="Handle" Size="40"/></UISwitch>)");
    UISwitch& _switch = *_object.Find<UISwitch>();
    SceneObject& _handle = *_object.FindChild("Handle");
};

TEST_F(SwitchTest, ChangesBeyondTheMiddle) {
    // A slide of the finger, and the resulting value.
    struct Case {
        float From, To;
        bool IsOn;
    };
    for (const auto& [from, to, isOn] :
         {Case{-40, -10, false}, {-40, 30, true}, {40, 500, true}, {40, -1, false}}) {
        Slide(from, to);
        EXPECT_EQ(_switch.GetValue(), isOn) << to;
        EXPECT_NEAR(_handle.Position.X, isOn ? 40 : -40, 0.01);
    }

    _switch.OnPosition = Side::Left;
    Slide(-40, 30);
    EXPECT_FALSE(_switch.GetValue());
    Slide(40, -30);
    EXPECT_TRUE(_switch.GetValue());
}

TEST_F(SwitchTest, TapFlipsOnlyOnRequest) {
    int changes = 0;
    const auto onChanged = [&] { ++changes; };
    _switch.Changed.Add(&onChanged);
    Tap(_object);
    Tap(Stage, {40, 0});
    Slide(40, 42);  // a trembling finger
    EXPECT_EQ(changes, 0);
    Slide(-40, 40);
    EXPECT_EQ(changes, 1);

    _switch.FlipsOnTap = true;
    Slide(40, -40);  // a slide isn't also a tap
    EXPECT_FALSE(_switch.GetValue());
    Tap(_object);
    EXPECT_TRUE(_switch.GetValue());
}

}  // namespace bingo
