#include <gmock/gmock.h>

#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "app/settings/BingoPreferences.h"
#include "collection/CollectionDisplayController.h"
#include "foundation/saving/Files.h"
#include "main/GameTest.h"
#include "map/PopupPreGameplay.h"
#include "match/BingoGame.h"
#include "match/display/BingoSquareDisplay.h"
#include "online/records/BnCommon.h"
#include "online/records/BnStart.h"
#include "online/records/BnStaticData.h"
#include "player/User.h"
#include "rewards/streak/PopupDailyRewards.h"
#include "server/AllServices.h"
#include "tutorial/steps/BingoTutorialManager.h"
#include "tutorial/story/ShowStory.h"
#include "ui/BingoPopup.h"
#include "ui/Navigation.h"

namespace bingo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr std::int64_t Badger = 3001;

constexpr const char* FirstBingo = R"(
    wait "That's your number"
    tap BingoCard_1/BingoSquare_02
    wait "And another"
    tap BingoCard_1/BingoSquare_07
    wait 0.5
    tap BingoCard_1/BingoSquare_17
    wait 0.5
    tap BingoCard_1/BingoSquare_22
    wait "Press Bingo"
    tap BingoCard_1/bingoButton)";

// The shipped tutorials.
class FirstMinutesTest : public GameTest {
  protected:
    FirstMinutesTest() { ShowsTutorials = true; }

    void LogInAsNewcomer() {
        Launch();
        ASSERT_TRUE(Play(R"(
            wait Digit_1
            tap Digit_1
            tap Digit_9
            tap Digit_8
            tap Digit_4
            wait ButtonEnter
            tap ButtonEnter
            wait ButtonLoginGuest
            tap ButtonLoginGuest)"));
    }
    // Plays up to the guide's first words.
    void StartAsNewcomer() {
        LogInAsNewcomer();
        ASSERT_TRUE(Play("until \"That's your number\" Story"));
    }
    // Starts with only the given tutorials to do.
    void StartWithDue(std::vector<int> due, const Player& player) {
        std::string done = "0";
        for (const int id : {1, 2, 3, 4, 5, 6, 7, 8, 2002, 2004})
            if (std::ranges::count(due, id) == 0)
                done += "," + std::to_string(id);
        Game = Open();
        BingoService::Preferences->Set(BingoTutorialManager::ProgressKey, done);
        Start(player);
    }
    static std::string Done() {
        return BingoService::Preferences->Get<Text>(BingoTutorialManager::ProgressKey, "");
    }
    static bool HasDone(int id) {
        return ("," + Done() + ",").find("," + std::to_string(id) + ",") != std::string::npos;
    }
    Result IsDone(int id) {
        return PlayUntil([&] { return HasDone(id); }, 30);
    }
    // Only taps what the guide's arrow points at. Gives up before a tutorial would end by itself.
    Result FollowArrow(const std::function<bool()>& isDone) {
        const SceneObject& arrow = BingoService::Tutorial->PopupArrow->panelArrowContainer->Object();
        return PlayUntil(
            [&] {
                if (arrow.IsActive())
                    Tap(Game->Stage(), arrow.ToWorld().Apply({0, -20}));
                return isDone();
            },
            12);
    }
    Result ContinueToRoom(int roomId) {
        return Play(fmt::format(
            "until CardSelectButton_2 ButtonNext ButtonContinue ButtonOk Story\nwait \"Level {}\"", roomId));
    }
    static int Balls() { return BingoService::Game->BallHopper.BallSequenceAll; }
};

TEST_F(FirstMinutesTest, LeadsNewPlayersThroughThreeRoomsOnce) {
    StartAsNewcomer();
    ASSERT_TRUE(FollowArrow([] { return HasDone(1); }));
    EXPECT_LT(Time.FixedTime(), 60);

    ASSERT_TRUE(ContinueToRoom(2));
    ASSERT_TRUE(Play("wait \"More cards\"") && FollowArrow(IsBallCalled));
    ASSERT_TRUE(Play("wait \"A mystery ball\"") && FollowArrow([] { return HasDone(2); }));
    ASSERT_TRUE(Play("play\nwait \"Your friend will help\"", 200) && FollowArrow([] { return HasDone(3); }));
    ASSERT_TRUE(EndMatch(1));
    ASSERT_TRUE(ContinueToRoom(3));
    EXPECT_FALSE(Game->Stage().Root.FindDescendant("Level1")) << "no map so far";

    ASSERT_TRUE(Play("tap CardSelectButton_2\nwait \"Only this pattern counts\""));
    ASSERT_TRUE(WaitForFirstBall() && IsDone(4) && EndMatch(1));
    ASSERT_TRUE(Play("until \"glowing lantern\" ButtonNext ButtonContinue ButtonOk ButtonClose"));
    ASSERT_TRUE(OpenRoom(4));  // without waiting for the guide
    EXPECT_EQ(Done(), "1,5,2,3,4,6");

    Restart();
    EXPECT_FALSE(BingoService::Tutorial->TutorialActive());
    EXPECT_THAT(Logged.Texts, testing::IsEmpty());
}

TEST_F(FirstMinutesTest, FirstRoomWonElsewhereCostsNothing) {
    LogInAsNewcomer();
    ASSERT_TRUE(PlayUntil([] { return AppStateController::IsCurrentState(AppStateName::GamePlay); }));
    Server().Db.Transact([&] { WinRoomsUpTo(Server(), UserId(), 1); });
    const std::int64_t before = Stored(BnItemDefId::SOFT_CURRENCY);
    ASSERT_TRUE(Play("until Level2 Story"));
    EXPECT_EQ(Stored(BnItemDefId::SOFT_CURRENCY), before);
}

TEST_F(FirstMinutesTest, LaterRoomWonElsewhereCostsNothing) {
    StartAsNewcomer();
    ASSERT_TRUE(EndMatch(1) && ContinueToRoom(2));
    Server().Db.Transact([&] { WinRoomsUpTo(Server(), UserId(), 2); });
    const std::int64_t before = Stored(BnItemDefId::SOFT_CURRENCY);
    ASSERT_TRUE(TapOn("CardSelectButton_2") && WaitForMap());
    EXPECT_EQ(Stored(BnItemDefId::SOFT_CURRENCY), before);
    EXPECT_TRUE(OpenRoom(3));
}

TEST_F(FirstMinutesTest, SkipsRoomsWonElsewhere) {
    StartAsNewcomer();
    Server().Db.Transact([&] { WinRoomsUpTo(Server(), UserId(), 2); });
    ASSERT_TRUE(EndMatch(1) && Play("until Level3 ButtonNext ButtonContinue ButtonOk Story"));
}

TEST_F(FirstMinutesTest, GuideHidesNoNumbers) {
    StartAsNewcomer();
    PlayFor(1);
    const BingoTutorialDialogPopup& guide = *BingoService::Tutorial->PopupDialog;
    const auto squares = Game->Stage().Root.FindAllBelow<BingoSquareDisplay>();
    EXPECT_GE(squares.size(), 50u);
    for (const SceneObject* part : {guide.Guide.Get(), guide.Face.Get(), &guide.spriteBackground->Object()})
        for (const BingoSquareDisplay* square : squares)
            EXPECT_FALSE(part->IsActive() && square->Object().IsActive() &&
                         part->Find<Widget>()->Contains(square->Object().WorldPosition()))
                << part->Name << " over " << square->Object().Name;
}

TEST_F(FirstMinutesTest, WrongTapsStillLeadToABingo) {
    StartAsNewcomer();
    ASSERT_TRUE(Play(R"(
        tap BingoCard_1/BingoSquare_07
        tap BingoCard_1/BingoSquare_22
        tap BingoCard_1/BingoSquare_00
        tap BingoCard_2/BingoSquare_02
        tap BingoCard_1/bingoButton
        tap Options
        wait ButtonLeave
        wait 60
        back
        wait BingoCard_1/BingoSquare_02)",
                     100));
    EXPECT_EQ(Balls(), 1);
    ASSERT_TRUE(Play(FirstBingo));
    EXPECT_TRUE(IsDone(1) && ContinueToRoom(2));
}

TEST_F(FirstMinutesTest, BallsContinueIfTheGuideIsIgnored) {
    StartWithDue({2, 3}, {.Progress = 1});
    ASSERT_TRUE(BeginMatch(2) && Play("wait \"A mystery ball\"\nwait 10"));
    EXPECT_EQ(Balls(), 3);
    ASSERT_TRUE(IsDone(2) && Play("play\nwait \"Your friend will help\"", 200));
    const int balls = Balls();
    ASSERT_TRUE(IsDone(3));
    EXPECT_TRUE(PlayUntil([&] { return Balls() > balls; }, 1));
}

TEST_F(FirstMinutesTest, UnfinishedTutorialStartsAgain) {
    StartAsNewcomer();
    ASSERT_TRUE(Play("tap BingoCard_1/BingoSquare_02\ntap Options\nwait ButtonLeave\ntap ButtonLeave"));
    ASSERT_TRUE(Play("until Level1 ButtonClose"));
    ASSERT_TRUE(OpenRoom(1) && Play("tap CardSelectButton_4\nwait \"That's your number\""));

    Launch();
    ASSERT_TRUE(ComeToRest() && OpenRoom(1) && TapOn("CardSelectButton_2"));
    EXPECT_TRUE(Play(FirstBingo) && IsDone(1));
}

TEST_F(FirstMinutesTest, ClosingOrFailingRoomTwoOpensTheMap) {
    for (const bool plays : {false, true}) {
        Game.reset();
        std::filesystem::remove_all(Data / "preferences");
        std::filesystem::remove_all(Data / "credentials");
        EraseServer();
        StartAsNewcomer();
        ASSERT_TRUE(Play(FirstBingo) && ContinueToRoom(2));
        if (plays)
            ASSERT_TRUE(TapOn("CardSelectButton_2") && WaitForFirstBall() && EndMatch(0));
        ASSERT_TRUE(Play("until Level2 ButtonClose"));
        ASSERT_TRUE(OpenRoom(2) && Play("tap CardSelectButton_2\nwait \"A mystery ball\""));
    }
}

TEST_F(FirstMinutesTest, TappingAMysteryBallEarlySkipsItsTutorial) {
    StartWithDue({2}, {.Progress = 1});
    ASSERT_TRUE(BeginMatch(2) && PlayUntil([] { return Balls() == 3; }));
    BingoService::Game->TapBall(3);
    EXPECT_TRUE(PlayUntil([] { return Balls() > 3; }, 6));
    EXPECT_FALSE(Shows("A mystery ball"));
    EXPECT_THAT(Done(), testing::EndsWith(",2"));
}

TEST_F(FirstMinutesTest, GuidesChildrenAndWaitsForTheCalendar) {
    Streak = EarlierStreak();
    Launch();
    ASSERT_TRUE(Play(R"(
        wait Digit_2
        tap Digit_2
        tap Digit_0
        tap Digit_1
        tap Digit_9
        wait ButtonEnter
        tap ButtonEnter
        until "That's your number" Story)"));
    ASSERT_TRUE(Play(FirstBingo) && ContinueToRoom(2) && Play("wait \"More cards\"") && TapOn("ButtonClose"));

    const auto guideSpeaks = [] {
        return BingoService::Tutorial->PopupDialog->panelRoot->Object().IsActive();
    };
    ASSERT_TRUE(WaitForMap() && WaitFor<PopupDailyRewards>());
    EXPECT_FALSE(PlayUntil(guideSpeaks, 10));
    ASSERT_TRUE(Play("until \"glowing lantern\" buttonContext\nwait 3"));
    EXPECT_TRUE(Shows("glowing lantern"));
    EXPECT_THAT(Logged.Texts, testing::IsEmpty());
}

// The frog's passive power play also changes the cards before the first ball.
TEST_F(FirstMinutesTest, NewDeviceDoesNotHoldUpVeterans) {
    StartWithDue({1}, {.Progress = 45});
    for (std::int64_t character = 3001; character <= 3006; ++character)
        Server().Items.Change(UserId(), {{character, 0, 1}});
    Give({});
    BingoService::Preferences->Set(BingoFlowTools::StorySeenKey, 1);
    ASSERT_TRUE(BeginMatch(1));
    EXPECT_TRUE(Play("fire\nwait ButtonAgain"));
    EXPECT_THAT(Done(), testing::EndsWith(",1"));
}

TEST_F(FirstMinutesTest, PointsAtNoLanternAfterTheLastRoom) {
    StartWithDue({6}, {.Progress = 60});
    EXPECT_FALSE(PlayUntil([&] { return bool(Shows("glowing lantern")); }, 5));
}

TEST_F(FirstMinutesTest, SwitchingAccountsInterruptsTheTutorial) {
    StartAsNewcomer();
    BingoService::Navigation->EnterAccount();
    Step();
    EXPECT_FALSE(Shows("your number"));
    ASSERT_TRUE(ComeToRest() && BeginMatch(1));
    EXPECT_TRUE(Play(FirstBingo) && IsDone(1));
    EXPECT_THAT(Logged.Texts, testing::IsEmpty());
}

TEST_F(FirstMinutesTest, BadContentDoesNotStopTheGame) {
    Network.Alter<BnStartRequest>([](BnStartResponse& response) {
        response.staticDataResponse->StaticData->bnTutorial = {
            {1, "", 201, 1, "GamePlay", "PostGameSetpu"},
            {2, "", 201, 1, "GamePlay", "PostGameSetup", "{Popup"},
            {3, "", 201, 1, "GamePlay", "PostGameSetup", "[1]"},
            {4, "", 999, 1, "GamePlay", "PostGameSetup"},
            {5, "", 205, 1, "GamePlay", "PostGameObjectives"}};
    });
    Network.Refuse("/bundles/storygarden*").Times = NetworkTest::Always;
    StartWithDue({1, 2, 3, 4, 5}, {});
    EXPECT_TRUE(BeginMatch(1) && IsDone(5));
    for (const char* const named : {"PostGameSetpu", "{Popup", "[1]", "behaviourId 999", "Story_Garden"})
        EXPECT_THAT(Logged.Texts, testing::Contains(HasSubstr(named)));
}

TEST_F(FirstMinutesTest, FailedTutorialReleasesTheBalls) {
    struct BrokenNode : BehaviourTreeNode {
        STATUS Tick(BehaviourTree&) override { throw std::runtime_error("no square"); }
    };
    const auto root = []() -> auto& {
        return BingoService::Tutorial->ActiveTutorial()->GetBehaviourTree()->Root;
    };
    StartWithDue({2, 3, 4}, {.Progress = 2});
    ASSERT_TRUE(BeginMatch(2) && Play("wait \"A mystery ball\""));
    root()->Children().front()->SetChild(0, std::make_unique<BrokenNode>());  // below its decorator
    EXPECT_TRUE(PlayUntil([] { return Balls() > 3; }, 6));

    root() = std::make_unique<BrokenNode>();  // the next tutorial, which can't handle the failure
    PlayFor(1);
    EXPECT_FALSE(BingoService::Tutorial->TutorialActive() || Shows("A mystery ball"));
    EXPECT_THAT(Done(), testing::EndsWith(",2004"));
    EXPECT_THAT(Logged.Texts, ElementsAre(HasSubstr("no square"), HasSubstr("Tutorial 3 has failed")));
}

TEST_F(FirstMinutesTest, EventMatchHasATipButNoGuide) {
    StartWithDue({1, 2, 3, 4}, {.Progress = 7});
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID, 1);  // has both a story and a tutorial
    ASSERT_TRUE(Play("until \"Your goal\" ButtonEvent ButtonJoin CardSelectButton_2") && WaitForFirstBall());
    EXPECT_FALSE(BingoService::Tutorial->TutorialActive());
    EXPECT_FALSE(BingoService::Preferences->Has(BingoFlowTools::StorySeenKey));
}

TEST_F(FirstMinutesTest, LastTreatPointsToTheStore) {
    StartWithDue({7}, {.Progress = 1, .Items = {{BnItemDefId::TREATS, 2}}});
    ASSERT_TRUE(BeginMatch(2) && Play("fire\nwait \"Out of treats\"\ntap DiamondButton\nwait 0.1", 200));
    EXPECT_THAT(Done(), testing::EndsWith(",7"));
}

TEST_F(FirstMinutesTest, ExplainsCollectionWheelAndTeam) {
    StartWithDue({8, 2002, 2004}, {.Progress = 8});
    Server().Items.Change(UserId(), {{Badger, 0, 1}});  // the badger is rescued
    Give({});
    BingoPopup::ShowCollection();
    ASSERT_TRUE(Play("wait \"Tap a friend\""));
    Top<CollectionDisplayController>()->ShowCharacterProgress(Badger);
    Top<CollectionDisplayController>()->ShowSpin(Badger);
    ASSERT_TRUE(Play("wait \"Spin for what\"") && IsDone(2002) && ComeToRest());
    ASSERT_TRUE(OpenRoom(8) && Play("wait \"who comes along\"\ntap Slot1\nwait 0.1"));
    EXPECT_THAT(Done(), testing::EndsWith("2004,2002,8"));
}

// The collection's tutorials wait behind the map's, which waits for the collection to close.
TEST_F(FirstMinutesTest, TutorialsWithoutTheirScreenFail) {
    Start({.Progress = 6});
    BingoService::Preferences->Set(BingoTutorialManager::ProgressKey, "1");
    Launch();
    ASSERT_TRUE(WaitForMap());
    BingoPopup::ShowCollection();
    Top<CollectionDisplayController>()->ShowSpin(Badger);
    ASSERT_TRUE(ComeToRest() && IsDone(6));
    PlayFor(1);
    EXPECT_EQ(Done(), "1,6");
}

}  // namespace
}  // namespace bingo
