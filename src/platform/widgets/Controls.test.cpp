#include "platform/widgets/Controls.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

// Counts the events of a control.
class Counter : public Component {
  public:
    void Count() { ++Calls; }
    int Calls = 0;
};
FIELDS(Counter, CALL(Count))

using ControlsTest = SceneTest;

TEST_F(ControlsTest, ButtonSinksUnderTheFingerAndSpringsBack) {
    SceneObject& button = Build(R"(<Button Size="100" Sink="6"><Label Name="Price" Caption="5"/></Button>)");
    Stage.Touch.Press({0, 0});
    PlayFor(0.1);
    EXPECT_EQ(button.FindChild("Price")->WorldPosition(), (Vector2{0, -6}));
    EXPECT_EQ(button.Position, Vector2());

    Stage.Touch.Move({300, 0});  // off the button: a release here wouldn't click it
    PlayFor(0.2);
    EXPECT_EQ(button.WorldPosition(), Vector2());
    Stage.Touch.Move({0, 0});
    PlayFor(0.1);
    EXPECT_EQ(button.WorldPosition(), (Vector2{0, -6}));
    Stage.Touch.Release();
    PlayFor(0.2);
    EXPECT_EQ(button.WorldPosition(), Vector2());

    Stage.Touch.Press({0, 0});
    PlayFor(0.1);
    button.SetActive(false);  // its popup closes meanwhile
    button.SetActive(true);
    EXPECT_EQ(button.WorldPosition(), Vector2());
}

TEST_F(ControlsTest, DisabledButtonIsGreyAndStillTakesTouches) {
    SceneObject& behind = Build(R"(<Button With="Counter" Size="200" Click="Count"/>)");
    SceneObject& front = Build(R"(<Button With="Counter" Image="go" Caption="Go" Click="Count"/>)");
    Tap(Stage, {0, 0});
    EXPECT_EQ(front.Find<Counter>()->Calls, 1);

    front.Find<Button>()->IsClickable = false;
    Tap(Stage, {0, 0});
    EXPECT_EQ(front.Find<Counter>()->Calls, 1);
    EXPECT_EQ(behind.Find<Counter>()->Calls, 0);
    EXPECT_EQ(DrawAll(), "\ngo grey 0,0 100x100\n\"Go\" 0,6 46x46");

    front.Find<Button>()->DisabledImage = "off";
    EXPECT_EQ(DrawAll(), "\noff 0,0 100x100\n\"Go\" 0,6 46x46");
}

TEST_F(ControlsTest, LongCaptionsShrinkToTheirButton) {
    Build(R"(<Button Image="go" Size="200,60" FontSize="40" Caption="Encore une partie"/>)");
    EXPECT_EQ(DrawAll(), "\ngo 0,0 200x60\n\"Encore une partie\" 0,6 124x58");  // two lines
}

TEST_F(ControlsTest, HandlersKnowTheClickedButton) {
    Button& button = *Build(R"(<Button Name="Treats" Size="100"/>)").Find<Button>();
    std::string clicked;
    const auto onClick = [&] { clicked = Button::Clicked()->Object().Name; };
    button.Click.Add(&onClick);
    EXPECT_TRUE(Tap(button.Object()));
    EXPECT_EQ(clicked, "Treats");
    EXPECT_FALSE(Button::Clicked());
}

TEST_F(ControlsTest, ToggleReportsEveryChange) {
    SceneObject& object = Build(R"(
<Toggle With="Counter" Image="off" OnImage="on" Value="true" Changed="Count"><Sprite Name="Mark" Image="tick"/></Toggle>)");
    Toggle& toggle = *object.Find<Toggle>();
    Counter& counter = *object.Find<Counter>();
    EXPECT_EQ(DrawAll(), "\non 0,0 100x100\ntick 0,0 100x100");

    const auto onClick = [&] { EXPECT_FALSE(toggle.GetValue()); };  // already has its new value
    toggle.Click.Add(&onClick);
    Tap(object);
    EXPECT_FALSE(toggle.GetValue());
    EXPECT_EQ(DrawAll(), "\noff 0,0 100x100");
    toggle.SetValue(true);
    toggle.SetValue(true);
    EXPECT_EQ(counter.Calls, 2);
}

TEST_F(ControlsTest, SliderFollowsTheFingerBetweenItsEnds) {
    SceneObject& object = Build(R"(
<Slider With="Counter" Size="200,40" Value="0.25" Changed="Count">
  <Sprite Name="Fill" Image="fill" Size="200,40"/>
  <Sprite Name="Knob" Size="40"/>
</Slider>)");
    const Slider& slider = *object.Find<Slider>();
    const SceneObject& knob = *object.FindChild("Knob");
    EXPECT_EQ(knob.Position.X, -50);

    Stage.Touch.Press({50, 0});
    EXPECT_EQ(slider.GetValue(), 0.75f);
    EXPECT_EQ(object.FindChild("Fill")->Find<Sprite>()->FillAmount, 0.75f);
    Stage.Touch.Move({500, 0});
    Stage.Touch.Release();
    EXPECT_EQ(slider.GetValue(), 1);
    EXPECT_EQ(knob.Position.X, 100);
    EXPECT_EQ(object.Find<Counter>()->Calls, 2);
}

class TextInputTest : public SceneTest {
  protected:
    void Type(const std::vector<Key>& keys) {
        for (const Key key : keys)
            Stage.Keys.Press(key);
    }
    SceneObject& _object = Build(R"(
<TextInput With="Counter" Size="200,50" FontSize="20" Hint="Name" MaxLength="6" Changed="Count" Submitted="Count"/>)");
    TextInput& _input = *_object.Find<TextInput>();
};

TEST_F(TextInputTest, TakesTextOnlyWhileSelected) {
    Stage.Keys.Typed.Raise("lost");
    EXPECT_EQ(DrawAll(), "\nclip 0,0 172x50\n\"Name\" -66,0 40x20 #FFFFFF80\nend");

    Tap(_object);
    EXPECT_TRUE(Stage.Keys.IsTyping);
    for (const char* text : {"J", "ö", "r", "g"})
        Stage.Keys.Typed.Raise(text);
    EXPECT_EQ(_input.GetValue(), "Jörg");
    EXPECT_EQ(_object.Find<Counter>()->Calls, 4);
    Stage.Keys.Typed.Raise("ö\n too long");
    EXPECT_EQ(_input.GetValue(), "Jörgö ");
    _input.SetValue("");
    Stage.Keys.Typed.Raise("O\U0010FFFD\u0301tto");  // no font has U+10FFFD: it is dropped with its accent
    EXPECT_EQ(_input.GetValue(), "Otto");

    const int changes = _object.Find<Counter>()->Calls;
    Type({Key::Enter});
    EXPECT_EQ(_object.Find<Counter>()->Calls, changes + 1);
    EXPECT_FALSE(_input.IsSelected() || Stage.Keys.IsTyping);
}

TEST_F(TextInputTest, KeysMoveAndDeleteWholeCharacters) {
    const std::pair<std::vector<Key>, const char*> cases[] = {
        {{Key::Left, Key::Left}, "Jö|rg"},
        {{Key::Left, Key::Left, Key::Left}, "J|örg"},
        {{Key::Home, Key::Left, Key::Backspace}, "|Jörg"},
        {{Key::Home, Key::Right, Key::Right}, "Jö|rg"},
        {{Key::Home, Key::Right, Key::Delete}, "J|rg"},
        {{Key::Home, Key::Right, Key::Right, Key::Backspace}, "J|rg"},
        {{Key::Home, Key::End, Key::Right, Key::Delete}, "Jörg|"},
    };
    for (const auto& [keys, text] : cases) {
        _input.SetValue("Jörg");
        _input.SetSelected(true);
        Type(keys);
        Stage.Keys.Typed.Raise("|");
        EXPECT_EQ(_input.GetValue(), text);
    }
}

TEST_F(TextInputTest, LongTextsFollowTheCaret) {
    _input.SetValue("A name longer than its field");
    _input.SetSelected(true);
    EXPECT_EQ(DrawAll(),
              "\nclip 0,0 172x50\n\"A name longer than its field\" -57,0 280x20\nfill 85,0 3x20\nend");
    Tap(Stage, {64, 0});
    Type({Key::Backspace});
    EXPECT_EQ(_input.GetValue(), "A name longer than its fild");

    _input.SetValue("A name longer than its field");
    Type({Key::Home});
    EXPECT_EQ(DrawAll(),
              "\nclip 0,0 172x50\n\"A name longer than its field\" 54,0 280x20\nfill -85,0 3x20\nend");
}

TEST_F(TextInputTest, LeavingOrClosingDeselects) {
    _input.SetSelected(true);
    Tap(Stage, {0, 300});
    EXPECT_FALSE(_input.IsSelected() || Stage.Keys.IsTyping);

    _input.SetSelected(true);
    // The first press only leaves the field; the second reaches the popup.
    for (const bool isForPopup : {false, true}) {
        Stage.Keys.Press(BackKey);
        Stage.Keys.Release(BackKey);
        EXPECT_FALSE(_input.IsSelected());
        EXPECT_EQ(Stage.Keys.WasReleased(BackKey), isForPopup);
    }

    _input.SetSelected(true);
    _object.SetActive(false);
    EXPECT_FALSE(_input.IsSelected() || Stage.Keys.IsTyping);
}

TEST_F(TextInputTest, MasksPasswords) {
    _input.IsMasked = true;
    _input.SetValue("gehört");
    EXPECT_NE(DrawAll().find("\"••••••\""), std::string::npos);
}

TEST_F(TextInputTest, OnlyOneIsSelected) {
    TextInput& other = *Build(R"(<TextInput Position="0,200" Size="200,50"/>)").Find<TextInput>();
    Tap(_object);
    Tap(other.Object());
    EXPECT_FALSE(_input.IsSelected());
    Stage.Keys.Typed.Raise("a");
    EXPECT_EQ(_input.GetValue(), "");
    EXPECT_EQ(other.GetValue(), "a");
}

TEST_F(TextInputTest, TapPlacesTheCaret) {
    _input.SetValue("abcd");  // each letter is 10 wide, and the line begins at -86
    Tap(Stage, {-64, 0});
    Stage.Keys.Typed.Raise("-");
    Tap(Stage, {80, 0});
    Stage.Keys.Typed.Raise("!");
    EXPECT_EQ(_input.GetValue(), "ab-cd!");
}

TEST_F(TextInputTest, TabCyclesThroughTheInputs) {
    const SceneObject& form =
        Build(R"(<UiRoot><TextInput/><TextInput Active="false"/><TextInput/></UiRoot>)");
    const std::vector<TextInput*> inputs = form.FindAllBelow<TextInput>();
    inputs[0]->SetSelected(true);
    for (const char* const letter : {"a", "b", "c"}) {
        Stage.Keys.Typed.Raise(letter);
        Stage.Keys.Press(Key::Tab);
        Stage.Keys.Release(Key::Tab);
    }
    EXPECT_EQ(inputs[0]->GetValue() + "," + inputs[2]->GetValue(), "ac,b");
}

}  // namespace bingo
