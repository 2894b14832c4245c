#include "ui/Paging.h"

#include <gmock/gmock.h>

#include "platform/scene/SceneTest.h"

namespace bingo {

// Three pages in a window as wide as one, with their dots below.
class PagingTest : public SceneTest {
  protected:
    // Returns the dots as drawn: "..*" if the third is lit.
    std::string Dots() {
        Stage.Step();
        std::string dots;
        const std::string log = DrawAll();
        for (std::size_t at = log.find("HUD_paged_"); at != log.npos; at = log.find("HUD_paged_", at + 1))
            dots += log.substr(at).starts_with("HUD_paged_on") ? '*' : '.';
        return dots;
    }

    SceneObject& _object = Build(R"(
<Object>
  <Panel Name="List" With="ScrollView" ClipSize="200,200" IsHorizontal="true" IsVertical="false">
    <Object Name="Pages" With="Grid CentreOnChild" Cell="200,200">
      <Widget Name="A" Size="200"/><Widget Name="B" Size="200"/><Widget Name="C" Size="200"/>
    </Object>
  </Panel>
  <PageIndicator Position="0,-150" ScrollCentre="Pages" Cell="40,60"/>
</Object>)");
    SceneObject& _pages = *_object.FindDescendant("Pages");
};

TEST_F(PagingTest, DotsFollowAndOpenThePages) {
    EXPECT_EQ(Dots(), "*..");
    Tap(Stage, {40, -150});
    EXPECT_EQ(Dots(), "..*");
    EXPECT_THAT(Screen.Log, testing::HasSubstr("HUD_paged_on 40,-150"));
    PlayFor(2);
    EXPECT_NEAR(_pages.FindChild("C")->WorldPosition().X, 0, 1);

    _pages.FindChild("A")->SetActive(false);
    EXPECT_EQ(Dots(), ".*");
    Tap(Stage, {-20, -150});
    EXPECT_EQ(Dots(), "*.");
    Tap(Stage, {200, -150});  // beside the dots
    EXPECT_EQ(Dots(), "*.");
}

TEST_F(PagingTest, DotsWorkWithoutPages) {
    _object.SetActive(false);
    auto& dots = *Build("<UIDynamicPageIndicator/>").Find<UIDynamicPageIndicator>();
    dots.SetActivePageCount(3);
    dots.SetActivePage(4);
    EXPECT_EQ(Dots(), "....*");
    dots.SetActivePageCount(2);
    dots.SetActivePage(0);
    EXPECT_EQ(Dots(), "*.");
}

TEST_F(PagingTest, CanHideEmptyPages) {
    SceneObject& object = Build(R"(
<Object With="PagedPanel" GridPages="Pages">
  <Object Name="Pages"><Object With="Grid"><Object/></Object><Object With="Grid"/></Object>
</Object>)");
    const auto pages = object.FindChild("Pages")->Children();
    object.Find<PagedPanel>()->RepositionPageItems(true);
    EXPECT_TRUE(pages[0]->IsActive());
    EXPECT_FALSE(pages[1]->IsActive());
    object.Find<PagedPanel>()->RepositionPageItems(false);
    EXPECT_TRUE(pages[1]->IsActive());
}

TEST_F(PagingTest, CentresAPointWithinTheLimits) {
    ScrollView& list = *_object.FindBelow<ScrollView>();
    const float y = list.Object().Position.Y;
    UiCentreOnTransform::Centre(list, {300, 70}, -1000, 1000, 12);
    PlayFor(2);
    EXPECT_EQ(list.Object().Position, (Vector2{-300, y}));
    UiCentreOnTransform::Centre(list, {1000, 0}, -400, 0, 12);
    PlayFor(2);
    EXPECT_EQ(list.Object().Position, (Vector2{-400, y}));
    UiCentreOnTransform::Centre(list, {-150, 70}, -400, 0, 12, false);
    PlayFor(2);
    EXPECT_EQ(list.Object().Position, (Vector2{-150, y}));

    list.Object().Scale = {0.5f, 0.5f};
    const SceneObject& page = *_pages.FindChild("C");
    UiCentreOnTransform::Centre(list, page.WorldPosition(), -1000, 1000, 12);
    PlayFor(2);
    EXPECT_NEAR(list.Object().ToLocal(page.WorldPosition()).X, list.Bounds().Centre().X, 1);
}

}  // namespace bingo
