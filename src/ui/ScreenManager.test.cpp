#include <gmock/gmock.h>

#include "ui/FlowTools.h"
#include "ui/UiTest.h"

namespace bingo {

using testing::ElementsAre;

// Records the calls of its hooks in Notes, which all pages share.
struct PageTest : Popup {
    static inline std::vector<std::string> Notes;
    static inline std::string ThrowsIn;

    void Note(const std::string& hook) {
        Notes.push_back(Object().Name + " " + hook);
        if (hook == ThrowsIn)
            throw std::runtime_error(hook + " fails");
    }
    void OnPush() override { Note("comes"); }
    void OnLeave(UIScreen& to) override { Note("leaves for " + to.Object().Name); }
    void OnReturn(UIScreen& from) override { Note("returns from " + from.Object().Name); }
    void OnPop() override { Note("goes"); }
    void OnBack() override { Note("gets the back key"); }
};
struct OtherPageTest : PageTest {};
FIELDS(PageTest, BASE(Popup))
FIELDS(OtherPageTest, BASE(PageTest))

class ScreenManagerTest : public UiTest {
  protected:
    ScreenManagerTest() {
        PageTest::Notes.clear();
        PageTest::ThrowsIn.clear();
        AddPool("PageTest", R"(<Panel Name="Page" With="PageTest"><Panel Name="High" Depth="3"/></Panel>)");
        AddPool("OtherPageTest", R"(<Panel Name="Other" With="OtherPageTest"><Panel Depth="2"/></Panel>)");
        AddPool("PlainTest", R"(<Object Name="Plain" With="PageTest"/>)");
    }
    bool IsBlocked() { return BingoService::Popup->Blocker->IsBlocking(); }
    bool IsInteractionBlocked() { return BingoService::Popup->InteractionBlocker->IsBlocking(); }
};

TEST_F(ScreenManagerTest, EachScreenHasItsOwnDepths) {
    const PageTest& page = Screens->PushScreen<PageTest>();
    EXPECT_EQ(page.BasePanelDepth(), 6000);
    EXPECT_EQ(page.MaxPanelDepth(), 6003);
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Screens->PushScreen<OtherPageTest>().BasePanelDepth(), 12103);
        EXPECT_EQ(Screens->GetTopScreen()->MaxPanelDepth(), 12105);
        Screens->PopScreen();
    }

    // A screen without panels doesn't lower the next one below the others.
    Screens->PushScreen("PlainTest");
    EXPECT_EQ(Screens->PushScreen<OtherPageTest>().BasePanelDepth(), 12103);
    while (Screens->PopScreen()) {
    }
    Screens->PushScreen("PlainTest");
    EXPECT_EQ(Screens->PushScreen<OtherPageTest>().BasePanelDepth(), 6100);
}

TEST_F(ScreenManagerTest, PanelsAddedLaterUseTheDepthOfTheirScreen) {
    SceneObject& page = Screens->PushScreen<PageTest>().Object();
    SceneObject& row = Build(R"(<Panel With="ScrollView" ClipSize="200"><Button Size="100"/></Panel>)");
    row.SetParent(page);
    for (int showing = 0; showing < 2; ++showing) {
        Settle();
        EXPECT_TRUE(Tap(*row.Children()[0]));
        Screens->PopScreen();
        Screens->PushScreen<OtherPageTest>();
        Screens->PushScreen<PageTest>();
    }
}

TEST_F(ScreenManagerTest, CallsHooksAndEventsInOrder) {
    const auto onPushed = [&](const UIScreen& screen) {
        PageTest::Notes.push_back(std::string(screen.ClassName()) + " is number " +
                                  std::to_string(Screens->ScreenCount()));
    };
    const auto onPopped = [&](const UIScreen& screen) {
        PageTest::Notes.push_back(std::string(screen.ClassName()) + " leaves " +
                                  std::to_string(Screens->ScreenCount()));
    };
    Screens->OnScreenPushed.Add(&onPushed);
    Screens->OnScreenPopped.Add(&onPopped);

    const PageTest& page = Screens->PushScreen<PageTest>([](PageTest& screen) { screen.Note("is filled"); });
    Screens->PushScreen<OtherPageTest>();
    EXPECT_FALSE(page.IsOnTop());
    EXPECT_FALSE(page.Object().IsActive());
    Screens->PopScreen();
    EXPECT_TRUE(page.IsOnTop());
    EXPECT_TRUE(page.Object().IsActive());
    EXPECT_THAT(PageTest::Notes,
                ElementsAre("Page is filled", "Page comes", "PageTest is number 1", "Page leaves for Other",
                            "Other comes", "OtherPageTest is number 2", "Other goes",
                            "Page returns from Other", "OtherPageTest leaves 1"));
}

TEST_F(ScreenManagerTest, PopsOnlyTheRequestedScreen) {
    EXPECT_EQ(Screens->PopScreen(), nullptr);
    EXPECT_EQ(Screens->GetScreen<PageTest>(), nullptr);
    PageTest& page = Screens->PushScreen<PageTest>();
    EXPECT_EQ(Screens->PopScreen<OtherPageTest>(), nullptr);
    OtherPageTest& other = Screens->PushScreen<OtherPageTest>();
    page.Close();  // not on top
    for (const char* const name : {"PageTest", "otherpagetest", "bingo::OtherPageTest"})
        EXPECT_EQ(Screens->PopScreen(name), nullptr) << name;
    EXPECT_EQ(Screens->ScreenCount(), 2);
    EXPECT_EQ(Screens->PopScreen<PageTest>(), &other);  // an OtherPageTest is also a PageTest
    EXPECT_EQ(Screens->GetScreen<OtherPageTest>(), &other);
    EXPECT_FALSE(other.IsPushed() || Screens->Contains(other));
    EXPECT_TRUE(Screens->Contains(page));
    EXPECT_EQ(Screens->PopScreen("PageTest"), &page);
}

TEST_F(ScreenManagerTest, LoadsEachScreenOnceIntoItsRoot) {
    std::string loaded;
    Screens->LoadScreenMethod = [&](const std::string& key) {
        loaded += key;
        return &Build(R"(<Panel With="PageTest" RootTemplate="Hud"/>)");
    };
    EXPECT_THROW(Screens->PushScreen("A"), std::runtime_error);
    SceneObject& root = Build("<UiRoot/>");
    Screens->RegisterRoot(*root.Find<UiRoot>(), "Hud");
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Screens->PushScreen("B").Object().Parent(), &root);
        Screens->PopScreen();
    }
    EXPECT_EQ(loaded, "AB");
}

TEST_F(ScreenManagerTest, InitCanPushAnotherScreen) {
    const PageTest& page =
        Screens->PushScreen<PageTest>([&](PageTest&) { Screens->PushScreen<OtherPageTest>(); });
    EXPECT_TRUE(IsBlocked());
    EXPECT_FALSE(page.IsOnTop() || page.Object().IsActive());
    Screens->PopScreen();
    EXPECT_TRUE(page.IsOnTop() && page.Object().IsActive());
    Screens->PopScreen();

    // The game doesn't stay dimmed if init throws after that.
    const auto fail = [&](PageTest&) {
        Screens->PushScreen<OtherPageTest>().Close();
        throw std::runtime_error("no");
    };
    EXPECT_THROW(Screens->PushScreen<PageTest>(fail), std::runtime_error);
    Settle();
    EXPECT_FALSE(IsBlocked());
}

TEST_F(ScreenManagerTest, FailingScreenLeavesNothingBehind) {
    Screens->PushScreen<PageTest>();
    PageTest::ThrowsIn = "comes";
    EXPECT_THROW(Screens->PushScreen<OtherPageTest>(), std::runtime_error);
    EXPECT_THROW(Screens->PushScreen<OtherPageTest>([](OtherPageTest&) { throw std::runtime_error("no"); }),
                 std::runtime_error);
    EXPECT_THROW(Screens->PushScreen("Missing"), std::runtime_error);
    EXPECT_EQ(Screens->GetTopScreen(), Screens->GetScreen<PageTest>());
    EXPECT_TRUE(Screens->GetTopScreen()->IsOnTop());

    for (const char* const hook : {"leaves for Other", "goes", "returns from Other"}) {
        PageTest::ThrowsIn = hook;
        Screens->PushScreen<OtherPageTest>();
        Screens->PopScreen();
    }
    PageTest::ThrowsIn = "goes";
    Screens->PopScreen();
    Settle();
    EXPECT_EQ(Screens->ScreenCount(), 0);
    EXPECT_FALSE(IsBlocked());
    EXPECT_FALSE(IsInteractionBlocked());
}

TEST_F(ScreenManagerTest, GameStaysBlockedUntilFullyBright) {
    const auto alpha = [] { return BingoService::Popup->Screen->Object().Alpha; };
    Screens->PushScreen<PageTest>();
    Settle();
    EXPECT_FLOAT_EQ(alpha(), 0.7f);
    Screens->PushScreen<OtherPageTest>();
    Screens->PopScreen();
    EXPECT_FLOAT_EQ(alpha(), 0.7f);

    // The next screen opens while the game is still brightening.
    Screens->PopScreen();
    PlayFor(0.1);
    EXPECT_LT(alpha(), 0.7f);
    EXPECT_TRUE(IsBlocked());
    Screens->PushScreen<PageTest>();
    Settle();
    EXPECT_FLOAT_EQ(alpha(), 0.7f);
    EXPECT_TRUE(IsBlocked());
    Screens->PopScreen();
    Settle();
    EXPECT_FLOAT_EQ(alpha(), 0);
    EXPECT_FALSE(IsBlocked());
}

struct FailingTransitioner : UIScreenTransitioner {
    void OnTransition() override { throw std::runtime_error("no clip"); }
};
FIELDS(FailingTransitioner, BASE(UIScreenTransitioner))

struct TransitionCase {
    const char* What;
    const char* Xml;
    bool TakesTime;
};
class TransitionTest : public ScreenManagerTest, public testing::WithParamInterface<TransitionCase> {};

TEST_P(TransitionTest, BlocksTouchesOnlyWhileItLasts) {
    AddPool("MovingTest", GetParam().Xml);
    const UIScreen& screen = Screens->PushScreen("MovingTest");
    EXPECT_EQ(screen.IsTransitioning(), GetParam().TakesTime);
    EXPECT_EQ(IsInteractionBlocked(), GetParam().TakesTime);
    Settle();
    EXPECT_FALSE(IsInteractionBlocked());
    EXPECT_TRUE(screen.Object().IsActive());

    Screens->PopScreen();
    EXPECT_EQ(IsInteractionBlocked(), GetParam().TakesTime);
    Settle();
    EXPECT_FALSE(IsInteractionBlocked());
    EXPECT_FALSE(screen.Object().IsActive());
}

INSTANTIATE_TEST_SUITE_P(
    All, TransitionTest,
    testing::Values(TransitionCase{"Plain", R"(<Panel With="PageTest"/>)", false},
                    TransitionCase{"Moving",
                                   R"(<Panel With="PageTest ClipPlayer AnimationTransitioner" Loops="true">
                            <Clip Name="Push"><Track Field="Alpha" Keys="0 0, 0.2 1"/></Clip>
                            <Clip Name="Pop"><Track Field="Alpha" Keys="0 1, 0.2 0"/></Clip>
                          </Panel>)",
                                   true},
                    TransitionCase{"Failing", R"(<Panel With="PageTest FailingTransitioner"/>)", false},
                    TransitionCase{"UnknownClip",
                                   R"(<Panel With="PageTest ClipPlayer AnimationTransitioner"/>)", false}),
    [](const auto& info) { return info.param.What; });

TEST_F(ScreenManagerTest, TransitionCanBeSkipped) {
    PopupError& popup = BingoPopup::ShowError("Btn_OK");
    EXPECT_EQ(popup.Transitioner().State(), TransitionState::Push);
    popup.Transitioner().Skip();
    EXPECT_EQ(popup.Object().Scale, Vector2(1, 1));
    EXPECT_TRUE(TapOn(popup, "ButtonOk"));
    popup.Transitioner().Skip();
    EXPECT_FALSE(popup.Object().IsActive() || IsInteractionBlocked());
}

TEST_F(ScreenManagerTest, ScreenCanControlItsOwnVisibility) {
    AddPool("StayingTest", R"(<Panel With="PageTest PopupScreenTransitioner"/>)");
    SceneObject& object = Screens->PushScreen("StayingTest").Object();
    EXPECT_FALSE(object.IsActive());
    object.SetActive(true);
    Screens->PushScreen<PageTest>();
    EXPECT_TRUE(object.IsActive());
    EXPECT_FALSE(IsInteractionBlocked());
}

TEST_F(ScreenManagerTest, HidingAScreenEndsItsTransition) {
    SceneObject& root = BingoService::Popup->Object();
    PopupError& popup = BingoPopup::ShowError("Btn_OK");
    root.SetActive(false);
    EXPECT_FALSE(IsInteractionBlocked());
    root.SetActive(true);
    EXPECT_TRUE(popup.Object().IsActive());

    popup.Close();
    root.SetActive(false);
    root.SetActive(true);
    EXPECT_FALSE(popup.Object().IsActive());
    EXPECT_FALSE(IsInteractionBlocked());
}

TEST_F(ScreenManagerTest, CoveringAScreenCompletesItsTransition) {
    const PopupError& popup = BingoPopup::ShowError("Btn_OK");
    PlayFor(0.1);
    Screens->PushScreen<PageTest>();
    Screens->PopScreen();
    EXPECT_EQ(popup.Object().Alpha, 1);
    EXPECT_EQ(popup.Object().Scale, Vector2(1, 1));
}

TEST_F(ScreenManagerTest, CoveredScreensIgnoreTheBackKey) {
    Screens->PushScreen<PageTest>();
    Screens->PushScreen<OtherPageTest>();
    Settle();
    PressBack();
    EXPECT_EQ(PageTest::Notes.back(), "Other gets the back key");

    {
        InteractionBlock block;
        PageTest::Notes.clear();
        PressBack();
    }
    EXPECT_THAT(PageTest::Notes, ElementsAre());

    // A popup opened by the press of the key doesn't get its release.
    Stage.Keys.Press(BackKey);
    Stage.Step();
    Screens->PushScreen("PlainTest");
    Stage.Keys.Release(BackKey);
    Stage.Step();
    EXPECT_THAT(PageTest::Notes, ElementsAre("Other leaves for Plain", "Plain comes"));
}

TEST_F(ScreenManagerTest, FlowsHandleTheBackKeyFirst) {
    // As in a match, where the key opens its options.
    Stage.Routines.Enqueue([this]() -> Routine<> {
        while (!Stage.Keys.WasPressed(BackKey))
            co_await NextStep();
        Screens->PushScreen<PageTest>();
    });
    Stage.Step();
    Stage.Keys.Press(BackKey);
    Stage.Frame(0.001);  // too short for a step
    Stage.Keys.Release(BackKey);
    Stage.Frame(0.001);
    EXPECT_EQ(Screens->ScreenCount(), 0);
    Settle();
    EXPECT_EQ(Screens->ScreenCount(), 1);
    EXPECT_THAT(PageTest::Notes, ElementsAre("Page comes"));
}

TEST_F(ScreenManagerTest, BackKeyAsksToQuitWhenNothingIsOpen) {
    PressBack();
    Settle();
    PressBack();  // closes the question without an answer
    Settle();
    EXPECT_EQ(Screens->ScreenCount(), 0);
    EXPECT_FALSE(Stage.HasQuit());

    PressBack();
    Settle();
    EXPECT_TRUE(TapOn(*Screens->GetTopScreen(), "Button2"));
    EXPECT_TRUE(Stage.HasQuit());
}

TEST_F(ScreenManagerTest, FlowsWaitForTheQuitQuestion) {
    Stage.Routines.Enqueue([this]() -> Routine<> {
        co_await BingoFlowTools::Wait(0.5);
        Screens->PushScreen<PageTest>();
    });
    PressBack();
    PlayFor(3);
    ASSERT_EQ(Screens->ScreenCount(), 1);
    EXPECT_TRUE(TapOn(*Screens->GetTopScreen(), "Button1"));
    Settle();
    EXPECT_THAT(PageTest::Notes, ElementsAre("Page comes"));
}

TEST_F(ScreenManagerTest, QuitQuestionClosesWhenTheGameGoesOn) {
    PressBack();
    const PopupConfirm& other = BingoPopup::ShowConfirmation("Confirm_Title", "Btn_OK");
    Settle();
    EXPECT_EQ(Screens->ScreenCount(), 1);
    EXPECT_TRUE(TapOn(other, "Button2"));
    EXPECT_FALSE(Stage.HasQuit());

    Settle();
    PressBack();
    const InteractionBlock block;
    Settle();
    EXPECT_EQ(Screens->ScreenCount(), 0);
}

}  // namespace bingo
