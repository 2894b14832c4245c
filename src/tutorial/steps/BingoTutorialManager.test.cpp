#include "tutorial/steps/BingoTutorialManager.h"

#include <gmock/gmock.h>

#include "analytics/AnalyticsProvider.h"
#include "analytics/BingoAnalyticsManager.h"
#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "app/settings/BingoPreferences.h"
#include "behaviour/TreeTest.h"
#include "flows/BingoFlowTools.h"
#include "main/GameTest.h"
#include "match/BingoGame.h"
#include "ui/BingoPopup.h"
#include "ui/StandardPopups.h"

namespace bingo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr std::int64_t Short = 202, Long = 205;  // behaviours: complete at the first tick, and after 4 s

// A player who has won two rooms, and a manager with the test's own rows.
class TutorialManagerTest : public GameTest {
  protected:
    TutorialManagerTest() { Start({.Progress = 2}); }

    static BingoTutorialManager& Manager() { return *BingoService::Tutorial; }
    static BnTutorialDto Row(std::int64_t id, const char* state, const char* trigger,
                             std::optional<std::int64_t> roomId = {}, const char* meta = "",
                             std::int64_t behaviourId = Short) {
        return {id, "", behaviourId, roomId, state, trigger, meta};
    }
    static void Init(std::vector<BnTutorialDto> rows) {
        Manager().Deinit();
        Manager().SkipsAll = false;
        Manager().Init(*BingoService::Tick, rows);
    }
    static void Enter(const char* state, std::int64_t roomId) {
        BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID, roomId);
        AppStateController::EnterAppState(AppStateName::Results);
        AppStateController::EnterAppState(state);
    }
    static void PlayRoom(std::int64_t roomId) {
        Enter("GamePlay", roomId);
        BingoFlowTools::SetGameState(AppState::BINGO_GAME_STATE_HAS_SETUP);
        BingoFlowTools::SetGameState(AppState::BINGO_GAME_STATE_PLAY);
    }
    static std::int64_t Active() {
        return Manager().TutorialActive() ? Manager().ActiveTutorial()->Dto.id : 0;
    }
    std::string Done() {
        PlayFor(0.3);
        return BingoService::Preferences->Get<Text>(BingoTutorialManager::ProgressKey, "");
    }
    static bool AreAllDone() {
        return BingoService::Preferences->Get<bool>(BingoTutorialManager::CompleteKey);
    }
};

TEST_F(TutorialManagerTest, RunsOneAtATimeAndSavesProgress) {
    struct : PassthroughAnalyticsProvider {
        void TrackEvent(const std::string& name, double, const std::string&,
                        const AnalyticsParameters&) override {
            Reported += name == "tutorial";
        }
        int Reported = 0;
    } sink;
    BingoService::Analytics->AddProvider(sink);
    BingoService::Preferences->Set(BingoTutorialManager::ProgressKey, "2002,2004");
    Init({Row(2004, "Map", "EnterMapFromLoad"), Row(17, "Map", "EnterMapFromLoad"),
          Row(3, "Map", "EnterMapFromLoad")});
    Enter("Map", 0);
    EXPECT_EQ(Active(), 17);
    EXPECT_TRUE(Manager().TutorialPending());
    Step();
    EXPECT_EQ(Active(), 3);
    EXPECT_FALSE(AreAllDone());
    EXPECT_EQ(Done(), "2002,2004,17,3");
    EXPECT_TRUE(AreAllDone());
    EXPECT_EQ(sink.Reported, 2);
    Kill();  // before the sink is destroyed
}

TEST_F(TutorialManagerTest, EachTriggerStartsOnlyItsTutorials) {
    Init({Row(1, "GamePlay", "PostGameObjectives", 2), Row(2, "GamePlay", "PostGameSetup", 2),
          Row(3, "Map", "EnterMapFromGame", 2), Row(4, "Map", "EnterMap", 2),
          Row(5, "LevelSelect", "None", 3), Row(6, "LevelSelect", "EnterMapFromGame", 2),
          // never due
          Row(91, "GamePlay", "PostGameSetup", 1), Row(92, "Map", "EnterMap", 1), Row(93, "Map", "EnterMap"),
          Row(94, "Map", "EnterMapFromLoad"), Row(95, "LevelSelect", "None", 2), Row(96, "Map", "Manual"),
          Row(97, "Map", "PostGameSetup", 2)});
    PlayRoom(2);
    EXPECT_EQ(Done(), "2,1");
    Enter("Map", 2);
    EXPECT_EQ(Done(), "2,1,3,4");
    Enter("LevelSelect", 2);
    EXPECT_EQ(Done(), "2,1,3,4,6");
    Enter("LevelSelect", 3);
    EXPECT_EQ(Done(), "2,1,3,4,6,5");
}

TEST_F(TutorialManagerTest, PopupsStartTutorialsWhoseConditionsAreMet) {
    Init({Row(1, "Map", "PopupPushed", 2, R"({"Popup": "PopupMessage", "MinCharacterCount": 1})"),
          Row(91, "Map", "PopupPushed", 3, R"({"Popup": "PopupMessage"})"),
          Row(92, "Map", "PopupPushed", {}, R"({"Popup": "PopupMessage", "MinCharacterCount": 3})"),
          Row(93, "Map", "PopupPushed", {}, R"({"Popup": "PopupMessage", "MinCharacterCount": "one"})"),
          Row(94, "Map", "PopupPushed", {}, R"({"Popup": "PopupError"})"), Row(95, "Map", "PopupPushed"),
          Row(2, "Map", "PopupPushed", {}, R"({"Popup": "PopupMessage"})", Long)});
    Enter("Map", 2);
    BingoPopup::ShowMessage("Btn_OK", "Btn_OK", "Btn_OK");
    EXPECT_EQ(Done(), "1");
    EXPECT_EQ(Active(), 2);
    BingoService::Screen->PushScreen<PopupWait>();
    EXPECT_EQ(Active(), 0);
}

TEST_F(TutorialManagerTest, InterruptedTutorialsReturn) {
    Init(
        {Row(1, "GamePlay", "PostGameObjectives", 2, "", Long), Row(2, "GamePlay", "PostGameObjectives", 2)});
    PlayRoom(2);
    BingoFlowTools::SetGameState("");
    EXPECT_FALSE(Manager().TutorialActive() || Manager().TutorialPending());

    PlayRoom(2);
    EXPECT_EQ(Active(), 1);
    Manager().StopCurrentTutorial(false);
    EXPECT_EQ(Done(), "1,2");
}

TEST_F(TutorialManagerTest, QueuesEachTutorialOnlyOnce) {
    Init({Row(1, "Map", "Manual")});
    Enter("Map", 0);
    Manager().EnqueueTutorial(1);
    Manager().EnqueueTutorial(1);
    EXPECT_FALSE(Manager().TutorialPending());
    EXPECT_EQ(Done(), "1");
    Manager().EnqueueTutorial(1);
    EXPECT_EQ(Active(), 0);
}

TEST_F(TutorialManagerTest, EventMatchesStartNoRoomTutorials) {
    Init({Row(1, "GamePlay", "PostGameSetup", 2), Row(2, "GamePlay", "PostGameObjectives", 2)});
    BingoService::Game->Meta =
        std::make_shared<BnMatchMetaDto>(BnMatchMetaDto{.Type = BnMatchType::MatchEvent});
    PlayRoom(2);
    EXPECT_EQ(Done(), "");
}

TEST_F(TutorialManagerTest, SkipsAndReportsBadRows) {
    Init({Row(1, "Map", "EnterMapFromLod"), Row(2, "Map", "EnterMapFromLoad", {}, "{Popup"),
          Row(3, "Map", "EnterMapFromLoad", {}, "", 999), Row(4, "Map", "EnterMapFromLoad")});
    Enter("Map", 0);
    EXPECT_EQ(Done(), "4");
    EXPECT_THAT(Logged.Texts,
                ElementsAre(HasSubstr("EnterMapFromLod"), HasSubstr("{Popup"), HasSubstr("behaviourId 999")));
}

// --- Dialog, arrow and nodes ---

TEST_F(TutorialManagerTest, DialogKeepsItsTextUntilHidden) {
    BingoTutorialDialogPopup& dialog = *Manager().PopupDialog;
    const auto showsAfterAWhile = [&](const char* text) { return PlayFor(1), bool(Shows(text)); };
    dialog.Show("First", Pivot::BottomRight, 20);
    Step();
    dialog.Hide(false);
    EXPECT_FALSE(showsAfterAWhile("First"));

    dialog.Show("Second", Pivot::BottomRight, 20);
    EXPECT_TRUE(showsAfterAWhile("Second"));
    dialog.Show("Too early", Pivot::TopLeft, 20);
    EXPECT_TRUE(showsAfterAWhile("Second"));
    EXPECT_EQ(dialog.panelRoot->BoundsIn(Game->Stage().Root).At({1, 0}),
              Vector2(Screen.Width / 2 - 20, 20 - Screen.Height / 2));

    dialog.Hide(false);
    PlayFor(0.2);
    dialog.Show("Third", Pivot::BottomRight, 20);
    EXPECT_TRUE(showsAfterAWhile("Third"));

    BingoPopup::ShowMessage("Btn_OK", "Btn_OK", "Btn_OK");
    EXPECT_FALSE(showsAfterAWhile("Third"));
    PressBack();
    EXPECT_TRUE(showsAfterAWhile("Third"));
}

TEST_F(TutorialManagerTest, ArrowFollowsAndGuideStepsAside) {
    BingoTutorialArrowPopup& arrow = *Manager().PopupArrow;
    arrow.Show(nullptr, {}, 0);
    EXPECT_FALSE(arrow.panelRoot->Object().IsActive());

    SceneObject& target = Game->Stage().Root.AddChild("Target");
    const Widget& area = target.Add<Widget>();
    target.Find<Widget>()->Size = {80, 80};
    arrow.Show(&target, {0, 40}, 0);
    Manager().PopupDialog->Show("Here", Pivot::BottomRight, 20);
    for (const Vector2 place : {Vector2(200, -330), Vector2(-500, -200), Vector2(0, 340)}) {
        target.Position = place;
        Step();
        const bool isAtTheTop = place.Y > 300;
        EXPECT_EQ(arrow.panelArrowContainer->Object().WorldPosition(),
                  place + Vector2(0, isAtTheTop ? -40 : 40));
        const Widget& plate = *Manager().PopupDialog->spriteBackground;
        EXPECT_FALSE(plate.Contains(place) || area.Contains(plate.Object().WorldPosition()));
        EXPECT_GT(Manager().PopupDialog->labelBodyText->Object().ToWorld().Xx, 0) << "never mirrored";
        for (const SceneObject* part :
             {Manager().PopupDialog->Guide.Get(), Manager().PopupDialog->Face.Get()})
            EXPECT_FALSE(part->IsActive() && part->Find<Widget>()->Contains(place));
    }
}

TEST_F(TutorialManagerTest, WaitNodeConsumesItsEvent) {
    TestTree tree("TutorialWaitForEventNode m_EventNameKey=PowerPlayCompleted");
    tree.Blackboard.InsertEntry<std::string>(Tutorial::KeyHandleEventName, "PopupPopped");
    EXPECT_EQ(tree.Ticks(), "R");
    tree.Blackboard.InsertEntry<std::string>(Tutorial::KeyHandleEventName, "powerplaycompleted");
    EXPECT_EQ(tree.Ticks(2), "CR");
}

TEST_F(TutorialManagerTest, NodesCheckLoginAndOpenTheStore) {
    EXPECT_EQ(TestTree("SocialIsConnected").Ticks(), "F");
    EXPECT_EQ(TestTree("IsLoggedInFacebookNode").Ticks(), "F");
    EXPECT_EQ(TestTree("IsLoggedInFacebookNode m_inverse=True").Ticks(), "C");
    EXPECT_EQ(TestTree("SequenceNode\n  OpenStoreNode\n  HasActivePopupNode m_PopupType=PopupStore").Ticks(),
              "C");
}

}  // namespace
}  // namespace bingo
