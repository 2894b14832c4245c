#include "platform/widgets/Scrolling.h"

#include "platform/scene/SceneTest.h"
#include "platform/widgets/Layout.h"

namespace bingo {

// A list of ten rows, each 100 high, in a window of 300.
class ScrollingTest : public SceneTest {
  protected:
    ScrollingTest() {
        SceneObject& rows = *_panel.FindChild("Rows");
        for (int i = 0; i < 10; ++i) {
            SceneObject& row = rows.AddChild("Row" + std::to_string(i));
            Widget& area = row.Add<Widget>();
            area.Size = {200, 100};
            area.IsTouchable = i % 2 == 0;  // on the others, a touch hits the list itself
        }
        Stage.Step();
        _list.ResetPosition();
        Stage.Step();
    }

    void Drag(Vector2 from, Vector2 distance, int steps = 10) {
        Stage.Touch.Press(from);
        for (int i = 1; i <= steps; ++i) {
            Stage.Touch.Move(from + distance * (float(i) / float(steps)));
            Stage.Step();
        }
        for (int i = 0; i < 5; ++i)
            Stage.Step();  // holds still, so as not to fling
        Stage.Touch.Release();
    }
    float Window() const { return _panel.Position.Y + _panel.Find<Panel>()->ClipOffset.Y; }

    SceneObject& _panel = Build(R"(
<Panel With="ScrollView" ClipSize="200,300">
  <Object Name="Rows" With="Grid CentreOnChild" Cell="200,100" Arrangement="Vertical"/>
</Panel>)");
    ScrollView& _list = *_panel.Find<ScrollView>();
};

TEST_F(ScrollingTest, ReturnsToItsEndsAfterADrag) {
    _panel.FindBelow<CentreOnChild>()->SetEnabled(false);
    const float top = _panel.Position.Y;
    EXPECT_EQ(_panel.FindDescendant("Row0")->WorldPosition().Y, 100);  // at the top of the window

    for (const float x : {0.0f, 50.0f})
        Drag({x, -100}, {0, 150});
    EXPECT_NEAR(_panel.Position.Y, top + 300, 1);
    EXPECT_EQ(Window(), 0);

    Drag({0, 0}, {0, -2000});
    EXPECT_LT(_panel.Position.Y, top - 100);  // goes too far, but only half as fast
    PlayFor(1);
    EXPECT_NEAR(_panel.Position.Y, top, 0.01);

    Drag({0, 0}, {0, 5000});
    PlayFor(1);
    EXPECT_NEAR(_panel.Position.Y, top + 700, 0.01);
    EXPECT_EQ(Window(), 0);
}

TEST_F(ScrollingTest, ShortListsStayAtTheTop) {
    _panel.FindBelow<CentreOnChild>()->SetEnabled(false);
    for (int i = 2; i < 10; ++i)
        _panel.FindDescendant("Row" + std::to_string(i))->SetActive(false);
    Drag({0, 100}, {0, -100});
    PlayFor(2);
    EXPECT_NEAR(_panel.FindDescendant("Row0")->WorldPosition().Y, 100, 0.01);
}

TEST_F(ScrollingTest, RowsFollowTheFingerOnAnyScreen) {
    Stage.Root.Scale = {2, 2};
    const SceneObject& row = *_panel.FindDescendant("Row1");
    const float before = row.WorldPosition().Y;
    Drag({0, 0}, {0, 200});
    EXPECT_NEAR(row.WorldPosition().Y, before + 200, 1);
}

TEST_F(ScrollingTest, FlingContinuesUntilTouched) {
    _panel.FindBelow<CentreOnChild>()->SetEnabled(false);
    Stage.Touch.Press({0, -100});
    for (float y = -100; y <= 100; y += 40) {
        Stage.Touch.Move({0, y});
        Stage.Step();
    }
    Stage.Touch.Release();
    const float released = _panel.Position.Y;
    PlayFor(0.2);
    EXPECT_GT(_panel.Position.Y, released + 50);

    Stage.Touch.Press({0, 0});
    const float stopped = _panel.Position.Y;
    PlayFor(0.5);
    EXPECT_EQ(_panel.Position.Y, stopped);
    Stage.Touch.Release();
}

TEST_F(ScrollingTest, RespectsItsAxesAndMovementOverride) {
    const float top = _panel.Position.Y;
    Drag({0, 0}, {100, 0});  // across the list
    EXPECT_EQ(_panel.Position.Y, top);

    _list.MovementOverride = false;
    Drag({0, 0}, {0, 100});
    Stage.Touch.Wheel({0, 0}, {0, -1});
    _list.MoveBy({0, 100});
    PlayFor(1);
    EXPECT_EQ(_panel.Position.Y, top);
    Spring::Begin(_panel, {0, top + 100}, 12);
    PlayFor(1);
    EXPECT_EQ(_panel.Position.Y, top + 100);
    EXPECT_EQ(Window(), 0);
}

TEST_F(ScrollingTest, CentresTheNearestChildAfterADrag) {
    CentreOnChild& centre = *_panel.FindBelow<CentreOnChild>();
    std::string log;
    const auto onCentred = [&](const Ref<SceneObject>& child) { log += child->Name + ' '; };
    const auto onArrived = [&](const Ref<SceneObject>& child) { log += "at " + child->Name; };
    centre.Centred.Add(&onCentred);
    centre.Arrived.Add(&onArrived);

    Drag({0, -100}, {0, 230});
    EXPECT_EQ(log, "Row3 ");
    PlayFor(2);
    EXPECT_EQ(log, "Row3 at Row3");
    EXPECT_NEAR(_panel.FindDescendant("Row3")->WorldPosition().Y, 0, 1);

    Drag({0, 0}, {0, 40});  // not far enough for another row
    EXPECT_GT(_panel.FindDescendant("Row3")->WorldPosition().Y, 20);
    PlayFor(2);
    EXPECT_NEAR(_panel.FindDescendant("Row3")->WorldPosition().Y, 0, 1);
}

TEST_F(ScrollingTest, RowsAreNotClickedWhileTheListMoves) {
    // Counts its clicks.
    class Row : public Component {
      public:
        void OnClick() override { ++Clicks; }
        int Clicks = 0;
    };
    static const TypeEntry noFields{.Kind = PrimitiveType::Record};
    Row& row = static_cast<Row&>(_panel.FindDescendant("Row0")->Add(std::make_unique<Row>(), noFields));
    Drag({0, 100}, {0, 30});
    EXPECT_EQ(row.Clicks, 0);
    PlayFor(2);
    Stage.Touch.Press({0, 100});
    Stage.Touch.Move({5, 105});  // a finger never lies quite still
    Stage.Touch.Release();
    EXPECT_EQ(row.Clicks, 1);

    _list.Momentum = {0, 1000};
    Tap(row.Object());  // only stops the list
    EXPECT_EQ(row.Clicks, 1);
    _list.Momentum = {0, 50};  // all but at rest
    Tap(row.Object());
    EXPECT_EQ(row.Clicks, 2);
}

TEST_F(ScrollingTest, ForwarderMovesAnotherList) {
    SceneObject& pages = Build(R"(
<Panel ClipSize="100" With="ScrollView" IsHorizontal="true" IsVertical="false" Position="400,0">
  <Widget Size="500,100"/>
</Panel>)");
    _panel.FindDescendant("Row0")->Add<DragForwarder>().Target = pages.Find<ScrollView>();
    const float top = _panel.Position.Y;
    Drag({0, 100}, {-80, 0});
    EXPECT_NEAR(pages.Position.X, 320, 12);  // less the distance that could still be a tap
    EXPECT_EQ(_panel.Position.Y, top);
}

TEST_F(ScrollingTest, WheelStopsAtEndsAndOnChildren) {
    const float top = _panel.Position.Y;
    Stage.Touch.Wheel({0, 0}, {0, 3});
    EXPECT_EQ(_panel.Position.Y, top);
    Stage.Touch.Wheel({0, 0}, {0, -2});
    EXPECT_EQ(_panel.Position.Y, top + 160);
    PlayFor(2);
    EXPECT_NEAR(_panel.Position.Y, top + 200, 0.01);
    EXPECT_FALSE(_list.IsDragging());
    Stage.Touch.Wheel({0, 0}, {-3, 1});  // sideways on a touch pad: not for this list
    EXPECT_NEAR(_panel.Position.Y, top + 200, 0.01);
}

TEST_F(ScrollingTest, WheelNeitherFlingsNorDisturbsAFinger) {
    _panel.FindBelow<CentreOnChild>()->SetEnabled(false);
    const float top = _panel.Position.Y;
    Stage.Touch.Wheel({0, 0}, {0, -2});
    PlayFor(2);
    EXPECT_NEAR(_panel.Position.Y, top + 160, 0.01);

    Stage.Touch.Wheel({0, 0}, {0, -1});
    Stage.Touch.Press({0, 0});
    Stage.Touch.Move({0, 50});
    PlayFor(1);
    EXPECT_TRUE(_list.IsDragging());
    Stage.Touch.Release();
}

TEST_F(ScrollingTest, ResetEndsASpring) {
    const float top = _panel.Position.Y;
    Spring::Begin(_panel, {0, 500}, 8);
    PlayFor(0.1);
    _list.ResetPosition();
    PlayFor(1);
    EXPECT_EQ(_panel.Position.Y, top);
}

TEST_F(ScrollingTest, ResetsWhileHiddenAndScaled) {
    SceneObject& hidden = Build(R"(
<Panel With="ScrollView" ClipSize="200,300" Scale="0.5" Active="false"><Widget Name="Row" Size="200,100"/></Panel>)");
    hidden.Find<ScrollView>()->ResetPosition();
    EXPECT_EQ(hidden.FindChild("Row")->WorldPosition().Y, 50);
    EXPECT_EQ(hidden.Find<Panel>()->WindowCorners()[1].Y, 75);
}

TEST_F(ScrollingTest, AnchorsKeepTheScrollPosition) {
    for (const std::string anchor : {"RectAnchors", "SideAnchor"}) {
        SceneObject& frame = Build(R"(<Widget Name="Frame" Size="200,300" Position="400,0">
  <Panel Name="List" ClipSize="200,300" Target="Frame" With="ScrollView )" +
                                   anchor + R"("><Widget Name="Rows" Size="200,3000"/></Panel>
</Widget>)");
        ScrollView& list = *frame.FindBelow<ScrollView>();
        const auto belowTheTop = [&] {
            return list.Object().Find<Panel>()->WindowCorners()[1].Y -
                   frame.FindDescendant("Rows")->WorldPosition().Y;
        };
        list.MoveBy({0, 900});
        const float scrolled = belowTheTop();

        frame.SetActive(false);
        frame.SetActive(true);
        frame.Find<Widget>()->Size.Y = 400;
        PlayFor(1);
        EXPECT_EQ(Stage.Touch.Hit({400, 0}), &list.Object()) << anchor;
        EXPECT_EQ(belowTheTop(), scrolled) << anchor;
        frame.SetActive(false);
    }
}

// Three pages, each far wider than a notch of the wheel.
class PagesTest : public SceneTest {
  protected:
    std::string InTheMiddle() {
        PlayFor(2);
        const SceneObject& page = *_centre.Current();
        EXPECT_NEAR(page.WorldPosition().X, 0, 1);
        return page.Name;
    }

    SceneObject& _panel = Build(R"(
<Panel Active="false" With="ScrollView" ClipSize="600,200" IsHorizontal="true" IsVertical="false">
  <Object With="Grid CentreOnChild" Cell="600,200">
    <Widget Name="Hidden" Active="false"/>
    <Widget Name="A" Size="600,200"/><Widget Name="B" Size="600,200"/><Widget Name="C" Size="600,200"/>
  </Object>
</Panel>)");
    CentreOnChild& _centre = *_panel.FindBelow<CentreOnChild>();
};

TEST_F(PagesTest, ReportsTheFirstPageWhenShownOrReset) {
    std::string log;
    const auto onCentred = [&](const Ref<SceneObject>& page) { log += page->Name; };
    _centre.Centred.Add(&onCentred);
    _panel.SetActive(true);
    EXPECT_EQ(InTheMiddle(), "A");
    _centre.CentreOn(*_panel.FindDescendant("C"));
    EXPECT_EQ(InTheMiddle(), "C");
    _panel.Find<ScrollView>()->ResetPosition();
    EXPECT_EQ(InTheMiddle(), "A");
    EXPECT_EQ(log, "ACA");
}

TEST_F(PagesTest, PageCanBeChosenWhileHidden) {
    _centre.CentreOn(*_panel.FindDescendant("B"));
    _panel.SetActive(true);
    EXPECT_EQ(InTheMiddle(), "B");
}

TEST_F(PagesTest, AFlickTurnsThePage) {
    _panel.SetActive(true);
    Stage.Step();
    Stage.Touch.Press({0, 0});
    for (const float x : {-50, -100, -150}) {
        Stage.Touch.Move({x, 0});
        Stage.Step();
    }
    Stage.Touch.Release();
    EXPECT_EQ(InTheMiddle(), "B");
}

TEST_F(PagesTest, WheelTurnsPagesOneByOne) {
    _panel.SetActive(true);
    Stage.Step();
    std::string pages;
    for (const float notch : {-1, -1, -1, 1, 1, 1}) {
        Stage.Touch.Wheel({0, 0}, {0, notch});
        Stage.Step();
        EXPECT_GT(_panel.Find<ScrollView>()->Momentum.X * notch, 0);
        pages += InTheMiddle();
    }
    EXPECT_EQ(pages, "BCCBAA");
}

TEST_F(PagesTest, SlantedSwipesMoveAsFarAsLevelOnes) {
    _panel.SetActive(true);
    Stage.Step();
    for (const float slant : {-0.9f, 0.0f, 0.9f}) {
        const float before = _panel.Position.X;
        Stage.Touch.Wheel({0, 0}, {1, slant});
        EXPECT_NEAR(_panel.Position.X, before - 80, 0.01) << slant;
    }
}

}  // namespace bingo
