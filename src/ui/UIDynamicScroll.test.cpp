#include "ui/UIDynamicScroll.h"

#include <set>

#include "platform/scene/SceneTest.h"

namespace bingo {

// A list in a window of 300, with rows named after the index that they show.
class DynamicScrollTest : public SceneTest {
  protected:
    DynamicScrollTest() {
        _rows.OnInitializeItem = [this](SceneObject& row, int index) {
            row.Name = std::to_string(index);
            _seen.insert(index);
        };
    }

    // Returns the visible rows, from top to bottom.
    std::string Shown() {
        std::map<float, std::string> rows;
        for (auto& row : _rows.Object().Children())
            if (const float y = row->WorldPosition().Y; row->IsActive() && std::abs(y) < 200)
                rows[-y] += row->Name + ' ';
        std::string shown;
        for (auto& [y, name] : rows)
            shown += name;
        return shown;
    }
    void Scroll(float distance) {
        _list.MoveBy({0, distance});
        Stage.Step();
    }

    SceneObject& _panel = Build(R"(
<Panel With="ScrollView" ClipSize="200,300">
  <UIDynamicScroll Name="Rows" Cell="200,100"><Object/></UIDynamicScroll>
</Panel>)");
    ScrollView& _list = *_panel.Find<ScrollView>();
    UIDynamicScroll& _rows = *_panel.FindBelow<UIDynamicScroll>();
    std::set<int> _seen;
};

TEST_F(DynamicScrollTest, ThousandItemsNeedFourRows) {
    _rows.Setup(1000);
    EXPECT_EQ(Shown(), "0 1 2 ");

    for (int i = 0; i < 2000; ++i) {
        Scroll(60);
        ASSERT_EQ(_rows.Object().Children().size(), 4u);
    }
    PlayFor(2);
    EXPECT_EQ(Shown(), "997 998 999 ");  // it stops at the end of the list
    EXPECT_EQ(_seen.size(), 1000u);
    EXPECT_EQ(*_seen.rbegin(), 999);

    Scroll(-50'000);  // even a jump fills the right rows
    EXPECT_EQ(Shown(), "497 498 499 ");
    _rows.Setup(1000);
    EXPECT_EQ(Shown(), "0 1 2 ");
}

TEST_F(DynamicScrollTest, ShortListHidesUnusedRows) {
    const std::pair<int, std::string> cases[] = {{0, ""}, {1, "0 "}, {2, "0 1 "}};
    for (const auto& [count, shown] : cases) {
        _rows.Setup(count);
        Scroll(250);
        PlayFor(2);
        EXPECT_EQ(Shown(), shown) << count;
    }
}

TEST_F(DynamicScrollTest, EndlessListScrollsBothWays) {
    for (int i = 0; i < 2; ++i) {
        _rows.Setup(UIDynamicScroll::Endless);
        EXPECT_EQ(Shown(), "0 1 2 ");
        Scroll(-1000);
        PlayFor(2);
        EXPECT_EQ(Shown(), "-10 -9 -8 ");
    }
}

TEST_F(DynamicScrollTest, ShowsSeveralItemsPerLine) {
    _rows.PerLine = 2;
    _rows.Cell = {100, 100};
    _rows.Setup(21);
    EXPECT_EQ(Shown(), "0 1 2 3 4 5 ");
    EXPECT_EQ(_rows.Object().FindChild("3")->Position, (Vector2{100, -100}));
    Scroll(800);
    EXPECT_EQ(Shown(), "16 17 18 19 20 ");
}

TEST_F(DynamicScrollTest, GrowsWithItsWindow) {
    _rows.Setup(100);
    for (const float height : {500.0f, 300.0f}) {
        _panel.Find<Panel>()->ClipSize.Y = height;
        Stage.Step();
        Scroll(1000);
        PlayFor(1);
        std::set<std::string> shown;
        for (auto& row : _rows.Object().Children())
            EXPECT_TRUE(shown.insert(row->Name).second);
        EXPECT_EQ(shown.size(), 6u);
    }
}

TEST_F(DynamicScrollTest, CanBeSetUpWhileHidden) {
    SceneObject& friends = Build(R"(
<Panel Active="false" With="ScrollView" ClipSize="200,300">
  <UIDynamicScroll Cell="200,100"><Object/></UIDynamicScroll>
</Panel>)");
    UIDynamicScroll& rows = *friends.FindBelow<UIDynamicScroll>();
    rows.Setup(50);
    friends.SetActive(true);
    Stage.Step();
    EXPECT_EQ(rows.Object().Children().size(), 4u);
    EXPECT_EQ(rows.Object().Children()[0]->WorldPosition().Y, 100);
}

TEST_F(DynamicScrollTest, LogsATemplateMistakeOnce) {
    for (const std::string list : {R"(PerLine="0"><Object/>)", R"(Cell="0"><Object/>)", ">"}) {
        const SceneObject& panel = Build(R"(<Panel With="ScrollView" ClipSize="200,300"><UIDynamicScroll )" +
                                         list + "</UIDynamicScroll></Panel>");
        panel.FindBelow<UIDynamicScroll>()->Setup(5);
        panel.Find<ScrollView>()->MoveBy({0, 50});
        PlayFor(0.2);
    }
    EXPECT_EQ(Logged.Texts.size(), 3u);
}

}  // namespace bingo
