#include "platform/scene/Touches.h"

#include "platform/scene/SceneTest.h"
#include "platform/widgets/Controls.h"

namespace bingo {

// Records the hooks called on it.
class Listener : public Component {
  public:
    void OnPress(bool isDown) override { Calls += isDown ? "down " : "up "; }
    void OnClick() override { Calls += "click "; }
    void OnHover(bool isOver) override { Calls += isOver ? "over " : "away "; }
    void OnDrag(Vector2 distance) override { Calls += fmt::format("drag {},{} ", distance.X, distance.Y); }
    std::string Take() { return std::exchange(Calls, {}); }
    std::string Calls;
};
FIELDS(Listener)

class TouchesTest : public SceneTest {
  protected:
    Listener& Listen(const char* xml) { return Build(xml).FindOrAdd<Listener>(); }
};

TEST_F(TouchesTest, HitTheForemostTouchableWidget) {
    Listener& back = Listen(R"(<Sprite Size="200" IsTouchable="true"/>)");
    Listen(R"(<Panel Depth="3"><Sprite Size="100"/></Panel>)");
    Tap(Stage, {0, 0});
    EXPECT_EQ(back.Take(), "down up click ");

    Listener& front = Listen(R"(<Widget Size="100" IsTouchable="true" Depth="1"/>)");
    Tap(Stage, {0, 0});
    EXPECT_EQ(front.Take(), "down up click ");
    Tap(Stage, {80, 0});
    EXPECT_EQ(back.Take(), "down up click ");
    EXPECT_FALSE(Tap(back.Object()));  // its middle is covered

    front.Object().SetActive(false);
    EXPECT_TRUE(Tap(back.Object()));
}

TEST_F(TouchesTest, ClickOnlyWhatTheyPressed) {
    Listener& left = Listen(R"(<Widget Position="-100,0" Size="100" IsTouchable="true"/>)");
    Listener& right = Listen(R"(<Widget Position="100,0" Size="100" IsTouchable="true"/>)");
    Stage.Touch.Press({-100, 0});
    Stage.Touch.Move({100, 0});
    Stage.Touch.Release();
    EXPECT_EQ(left.Take(), "down drag 200,0 up ");
    EXPECT_EQ(right.Take(), "");

    Stage.Touch.Press({-100, 0});
    Stage.Touch.Cancel();
    EXPECT_EQ(left.Take(), "down up ");

    Stage.Touch.Press({-100, 0});
    Stage.Touch.FindOn(left.Object())->ClicksAtRest = true;
    Stage.Touch.Move({-70, 0});
    Stage.Touch.Move({-100, 0});
    Stage.Touch.Release();
    EXPECT_EQ(left.Take(), "down drag 30,0 drag -30,0 up ");

    Stage.Touch.Press({-100, 0});
    Stage.Touch.Press({100, 0});  // the release was missed
    EXPECT_EQ(left.Take(), "down up ");
}

TEST_F(TouchesTest, FingersPressIndependently) {
    Listener& left = Listen(R"(<Widget Position="-100,0" Size="100" IsTouchable="true"/>)");
    Listener& right = Listen(R"(<Widget Position="100,0" Size="100" IsTouchable="true"/>)");
    Stage.Touch.Press({-100, 0}, 1);
    Stage.Touch.Press({100, 0}, 2);
    Stage.Touch.Release(1);
    EXPECT_EQ(left.Take(), "down up click ");
    EXPECT_EQ(right.Take(), "down ");
    EXPECT_FALSE(Stage.Touch.FindOn(left.Object()));
    EXPECT_EQ(Stage.Touch.FindOn(right.Object())->Id, 2);

    Stage.Touch.Press({-100, 0}, 1);
    Stage.Touch.Cancel();
    EXPECT_EQ(left.Take(), "down up ");
    EXPECT_EQ(right.Take(), "up ");
}

TEST_F(TouchesTest, MouseHoversWhileNothingIsPressed) {
    Listener& listener = Listen(R"(<Widget Size="100" IsTouchable="true"/>)");
    for (const float x : {0, 10, 100, 200})
        Stage.Touch.Move({x, 0});
    EXPECT_EQ(listener.Take(), "over away ");
}

TEST_F(TouchesTest, MissWhatIsClippedAway) {
    SceneObject& panel = Build(R"(
<Panel ClipSize="100">
  <Panel ClipSize="300"><Widget Name="Row" Position="0,100" Size="150" IsTouchable="true"/></Panel>
</Panel>)");
    Listener& row = panel.FindDescendant("Row")->Add<Listener>();
    Tap(Stage, {0, 60});
    EXPECT_EQ(row.Take(), "");
    Tap(Stage, {0, 40});
    EXPECT_EQ(row.Take(), "down up click ");
}

// Hides its object when clicked.
class Closer : public Component {
  public:
    void OnClick() override { Object().SetActive(false); }
};
FIELDS(Closer)

TEST_F(TouchesTest, HiddenObjectGetsNoMoreHooks) {
    Listener& listener = Listen(R"(<Widget Size="100" IsTouchable="true" With="Listener Closer"/>)");
    Tap(Stage, {0, 0});
    EXPECT_EQ(listener.Take(), "down up ");
}

TEST_F(TouchesTest, FirstComponentIsNotifiedLast) {
    Listener& listener = Listen(R"(<Widget Size="100" IsTouchable="true" With="Closer Listener"/>)");
    Tap(Stage, {0, 0});
    EXPECT_EQ(listener.Take(), "down up click ");
}

// Taps another object when pressed, as a script may.
class Domino : public Component {
  public:
    void OnPress(bool isDown) override {
        if (isDown)
            Tap(*Next);
        else
            Object().Owner().Touch.Cancel();
    }
    Ref<SceneObject> Next;
};
FIELDS(Domino, Next)

TEST_F(TouchesTest, HooksMayTapOtherObjects) {
    SceneObject& both = Build(R"(
<Object>
  <Widget Name="First" Size="100" IsTouchable="true" With="Domino Listener"/>
  <Widget Name="Next" Position="200,0" Size="100" IsTouchable="true" With="Listener"/>
</Object>)");
    both.FindChild("First")->Find<Domino>()->Next = both.FindChild("Next");
    Stage.Touch.Press({0, 0});
    Stage.Touch.Release();
    EXPECT_EQ(both.FindChild("First")->Find<Listener>()->Take(), "down up click ");
    EXPECT_EQ(both.FindChild("Next")->Find<Listener>()->Take(), "down up click ");
    EXPECT_FALSE(Stage.Touch.Current());
}

TEST_F(TouchesTest, MissObjectsScaledToNothing) {
    Listener& back = Listen(R"(<Sprite Size="200" IsTouchable="true"/>)");
    Build(R"(<Object Scale="0"><Button/></Object>)");
    Build(R"(<Button Position="300,300" Scale="1,0"/>)");
    Tap(Stage, {50, 50});
    EXPECT_EQ(back.Take(), "down up click ");
}

TEST_F(TouchesTest, LeavingTheWindowEndsHovering) {
    Listener& edge = Listen(R"(<Sprite IsTouchable="true"/>)");
    Stage.Touch.Move({0, 0});
    Stage.Touch.Leave();
    EXPECT_EQ(edge.Take(), "over away ");
}

}  // namespace bingo
