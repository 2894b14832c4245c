#include "tools/gallery/GalleryPages.h"

#include "app/BingoService.h"
#include "main/GameTest.h"
#include "platform/widgets/Controls.h"
#include "ui/ScreenManager.h"

namespace bingo {

// Uses the pages like a player.
class GalleryTest : public GameTest {
  protected:
    void Show(const std::string& page) {
        Pages.Show(page);
        PlayFor(0.5);
    }
    SceneObject& Find(std::string_view name) { return *Pages.Stage->FindDescendant(name); }
    const std::string& CaptionOf(std::string_view name) { return Find(name).Find<Label>()->Caption; }
    void ClosePopups() {
        while (BingoService::Screen->ScreenCount() > 0)
            PressBack();
    }

    Scene& Stage = OpenStage();
    Pack BuiltIn{BuiltInPack()};
    Gallery& Pages = Gallery::Open(Stage, BuiltIn);

  private:
    Scene& OpenStage() {
        Game = Open();
        return Game->Stage();
    }
};

TEST_F(GalleryTest, EveryPageAndButtonWorks) {
    for (const std::string& page : Gallery::Pages) {
        EXPECT_EQ(Pages.Title->Caption, page);
        PlayFor(0.5);
        Screen.Log.clear();
        Draw(Stage);
        EXPECT_NE(Screen.Log, "");
        for (const Button* const button : Pages.Stage->FindAllBelow<Button>()) {
            Tap(button->Object());
            PlayFor(3);
            ClosePopups();
        }
        EXPECT_TRUE(Tap(*Pages.Object().FindDescendant("Next")));
    }
    EXPECT_EQ(Pages.Title->Caption, Gallery::Pages.front());
    EXPECT_TRUE(Tap(*Pages.Object().FindDescendant("Back")));
    EXPECT_EQ(Pages.Title->Caption, Gallery::Pages.back());
    EXPECT_TRUE(Logged.Texts.empty());
}

TEST_F(GalleryTest, TubeGrowsThroughSeveralObjects) {
    Show("Tubes");
    EXPECT_TRUE(CaptionOf("Progress").ends_with("objects: 1"));
    PlayFor(3);
    EXPECT_TRUE(CaptionOf("Progress").starts_with("points: 17"));
    EXPECT_FALSE(CaptionOf("Progress").ends_with("objects: 1"));
    EXPECT_TRUE(Logged.Texts.empty());
}

TEST_F(GalleryTest, ButtonsReactUnlessDisabled) {
    Show("Buttons");
    for (const char* const button :
         {"Go", "Plain", "Stop", "Close", "Options", "Add", "Bingo", "Cell", "Lit", "Marked"})
        EXPECT_TRUE(Tap(Find(button))) << button;
    EXPECT_EQ(CaptionOf("Counted"), "heard 10 times");
    Tap(Find("Off"));
    Tap(Find("Grey"));
    EXPECT_EQ(CaptionOf("Counted"), "heard 10 times");
}

TEST_F(GalleryTest, BarsFollowTheSlider) {
    Show("Values");
    const Rect bar = Find("Slider").Find<Slider>()->Bounds();
    Tap(Stage, Find("Slider").ToWorld().Apply(bar.At({0.75f, 0.5f})));
    EXPECT_EQ(CaptionOf("Value"), "75 %");
    EXPECT_NEAR(Find("Heat").Find<ProgressBar>()->GetValue(), 0.75f, 0.01f);
}

TEST_F(GalleryTest, TheHomeButtonReturnsADraggedList) {
    Show("Lists");
    const Vector2 home = Find("Friends").Position;
    Stage.Touch.Press(Find("Handle").WorldPosition());
    Stage.Touch.Move(Find("Handle").WorldPosition() + Vector2{0, 300});
    Stage.Touch.Release();
    EXPECT_EQ(Find("Friends").Position, (home + Vector2{0, 300}));
    EXPECT_TRUE(Tap(Find("Home")));
    PlayFor(1.5);
    EXPECT_EQ(Find("Friends").Position, home);
}

TEST_F(GalleryTest, AcceptsTypedText) {
    Show("Values");
    EXPECT_TRUE(Tap(Find("Name")));
    Stage.Keys.Typed.Raise("Zoë");
    EXPECT_EQ(Find("Name").Find<TextInput>()->GetValue(), "Zoë");
}

TEST_F(GalleryTest, PopupsCoverWhatLiesBehind) {
    Show("Depth");
    const SceneObject& next = *Pages.Object().FindDescendant("Next");
    EXPECT_TRUE(Tap(Find("Open")));
    PlayFor(0.5);
    EXPECT_FALSE(Tap(next));
    EXPECT_TRUE(Tap(Find("Close")));
    EXPECT_TRUE(Tap(next));
}

TEST_F(GalleryTest, PopupsOpenInEveryLanguageAndClose) {
    Show("Popups");
    const SceneObject& next = *Pages.Object().FindDescendant("Next");
    for (const char* const language : {"SpeakEnglish", "SpeakFrench", "SpeakSpanish"}) {
        EXPECT_TRUE(Tap(Find(language)));
        for (const char* const popup : {"ShowError", "ShowMessage", "ShowConfirmation", "ShowStack",
                                        "ShowWaiting", "ShowReachability", "ShowException"}) {
            EXPECT_TRUE(Tap(Find(popup))) << popup;
            PlayFor(0.5);
            EXPECT_EQ(Stage.Touch.Hit(next.WorldPosition())->Name, "Blocker") << popup;
            PlayFor(3);  // by then the page closes the waiting popup
            ClosePopups();
        }
    }
    EXPECT_EQ(CaptionOf("Answer"), "9. cancel");
    EXPECT_TRUE(Logged.Texts.empty());
}

TEST_F(GalleryTest, TwoFingersDragTwoObjects) {
    Show("Touch");
    const Vector2 panda = Find("Panda").WorldPosition();
    const Vector2 frog = Find("Frog").WorldPosition();
    Stage.Touch.Press(panda, 1);
    Stage.Touch.Press(frog, 2);
    Stage.Touch.Move(panda + Vector2{0, 90}, 1);
    Stage.Touch.Move(frog + Vector2{0, -90}, 2);
    Stage.Touch.Release(1);
    Stage.Touch.Release(2);
    EXPECT_EQ(Find("Panda").WorldPosition(), (panda + Vector2{0, 90}));
    EXPECT_EQ(Find("Frog").WorldPosition(), (frog + Vector2{0, -90}));
}

TEST_F(GalleryTest, ReusesTheRowsOfALongList) {
    Show("Paging");
    SceneObject& friends = Find("Friends");
    const std::size_t rows = friends.Children().size();
    for (int fling = 0; fling < 20; ++fling) {
        for (float y = -200; y <= 200; y += 80) {
            if (y == -200)
                Stage.Touch.Press({-330, y});
            Stage.Touch.Move({-330, y});
            Stage.Step();
        }
        Stage.Touch.Release();
        PlayFor(0.2);
    }
    EXPECT_GT(friends.Parent()->Position.Y, 5000);
    EXPECT_EQ(friends.Children().size(), rows);
    EXPECT_LE(rows, 6u);
}

}  // namespace bingo
