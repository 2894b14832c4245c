#include "ui/UIButtonBasic.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

class ButtonBasicTest : public SceneTest {
  protected:
    using enum UIButtonBasic::State;
    Colour SettledTint() {
        PlayFor(0.3);
        return _button.Tint;
    }

    static constexpr Colour Blue = Colour::Rgb(0x0000FF), Gold = Colour::Rgb(0xFFEC7E);
    UIButtonBasic& _button = *Build(R"(
<UIButtonBasic Size="100" Tint="#0000FF">
  <CustomState Name="Chosen" Color="#FFEC7E"/><CustomState Name="Wrong" Color="#FF0000"/>
</UIButtonBasic>)")
                                  .Find<UIButtonBasic>();
};

TEST_F(ButtonBasicTest, TintShowsTheState) {
    _button.SetState(Custom, false, "Unknown");
    EXPECT_EQ(_button.GetState(), Normal);
    _button.SetState(Custom, false, "Chosen");
    EXPECT_EQ(_button.Tint, Blue);  // the tint changes gradually
    _button.SetState(Custom, false, "Wrong");
    EXPECT_EQ(SettledTint(), Gold);

    _button.IsClickable = false;
    EXPECT_EQ(SettledTint(), _button.DisabledColor);
    _button.SetLastState(true);
    EXPECT_EQ(_button.Tint, Gold);

    _button.Object().SetActive(false);
    EXPECT_EQ(_button.Tint, Blue);
    _button.Object().SetActive(true);  // still not clickable
    EXPECT_EQ(_button.Tint, _button.DisabledColor);
}

TEST_F(ButtonBasicTest, DefaultColourCanBeSetAndReset) {
    _button.SetDefaultColor(Gold);
    EXPECT_EQ(SettledTint(), Gold);
    _button.ResetDefaultColor();
    EXPECT_EQ(SettledTint(), Blue);
}

TEST_F(ButtonBasicTest, IgnoresAClickWithinAClick) {
    int clicks = 0;
    const auto onClick = [&] {
        ++clicks;
        Tap(_button.Object());
        throw std::runtime_error("the shop is shut");
    };
    _button.Click.Add(&onClick);
    Tap(_button.Object());
    Tap(_button.Object());
    EXPECT_EQ(clicks, 2);
}

}  // namespace bingo
