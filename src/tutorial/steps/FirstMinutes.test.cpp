#include <gmock/gmock.h>

#include "app/AppStateController.h"
#include "app/settings/BingoPreferences.h"
#include "collection/CollectionDisplayController.h"
#include "foundation/saving/Files.h"
#include "main/GameTest.h"
#include "map/PopupPreGameplay.h"
#include "match/BingoGame.h"
#include "online/records/BnCommon.h"
#include "player/User.h"
#include "server/Services.h"
#include "tutorial/steps/BingoTutorialManager.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

using testing::HasSubstr;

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

// The tutorials that ship.
class FirstMinutesTest : public GameTest {
  protected:
    FirstMinutesTest() { ShowsTutorials = true; }

    // Up to the first words of the guide.
    void StartAsNewcomer() {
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
            tap ButtonLoginGuest
            until "That's your number" Story)"));
    }
    // All but these are done.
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
    Result IsDone(int id) {
        return PlayUntil(
            [&] { return ("," + Done() + ",").find("," + std::to_string(id) + ",") != std::string::npos; },
            30);
    }
    Result OnToRoom(int roomId) {
        return Play(
            fmt::format("until CardSelectButton_2 ButtonNext ButtonContinue ButtonOk Story "
                        "panelCallout/Blocker\nwait \"Level {}\"",
                        roomId));
    }
    static int Balls() { return BingoService::Game->BallHopper.BallSequenceAll; }
};

TEST_F(FirstMinutesTest, ANewcomerIsLedThroughThreeRoomsAndOnlyOnce) {
    StartAsNewcomer();
    ASSERT_TRUE(Play(FirstBingo));
    ASSERT_TRUE(IsDone(1));
    EXPECT_LT(Time.FixedTime(), 60);

    ASSERT_TRUE(OnToRoom(2));
    ASSERT_TRUE(Play(R"(
        wait "More cards"
        tap CardSelectButton_2
        wait "A mystery ball"
        wait BingoBallBonus
        tap BingoBallBonus
        play
        wait "Your friend will help"
        fire
        wait 5)",
                     200));
    ASSERT_TRUE(IsDone(3));
    ASSERT_TRUE(EndMatch(1));
    ASSERT_TRUE(OnToRoom(3));
    EXPECT_FALSE(Game->Stage().Root.FindDescendant("Level1")) << "no map so far";

    ASSERT_TRUE(Play("tap CardSelectButton_2\nwait \"only the purple squares count.\""));
    ASSERT_TRUE(WaitForFirstBall() && IsDone(4) && EndMatch(1));
    ASSERT_TRUE(Play("until \"glowing lantern\" ButtonNext ButtonContinue ButtonOk ButtonClose"));
    ASSERT_TRUE(OpenRoom(4));  // at once
    EXPECT_EQ(Done(), "1,5,2,3,4,6");

    Restart();
    EXPECT_FALSE(BingoService::Tutorial->TutorialActive());
    EXPECT_THAT(Logged.Texts, testing::IsEmpty());
}

TEST_F(FirstMinutesTest, AContraryPlayerGetsHisBingoToo) {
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
    EXPECT_TRUE(IsDone(1) && OnToRoom(2));
}

TEST_F(FirstMinutesTest, TheBallsRollOnForWhoIgnoresTheGuide) {
    StartWithDue({2, 3}, {.Progress = 1});
    ASSERT_TRUE(BeginMatch(2) && Play("wait \"A mystery ball\"\nwait 10"));
    EXPECT_EQ(Balls(), 3);
    ASSERT_TRUE(IsDone(2) && Play("play\nwait \"Your friend will help\"", 200));
    const int balls = Balls();
    ASSERT_TRUE(IsDone(3));
    EXPECT_TRUE(PlayUntil([&] { return Balls() > balls; }, 1));
}

TEST_F(FirstMinutesTest, WhoLeavesOrIsKilledLearnsItFromTheMap) {
    StartAsNewcomer();
    ASSERT_TRUE(Play("tap BingoCard_1/BingoSquare_02\ntap Options\nwait ButtonLeave\ntap ButtonLeave"));
    ASSERT_TRUE(Play("until Level1 ButtonClose"));
    ASSERT_TRUE(OpenRoom(1) && Play("tap CardSelectButton_4\nwait \"That's your number\""));

    Launch();
    ASSERT_TRUE(ComeToRest() && OpenRoom(1) && TapOn("CardSelectButton_2"));
    EXPECT_TRUE(Play(FirstBingo) && IsDone(1));
}

TEST_F(FirstMinutesTest, ClosingTheSecondRoomOrLosingItLeadsToTheMap) {
    for (const bool plays : {false, true}) {
        Game.reset();
        std::filesystem::remove_all(Data / "preferences");
        std::filesystem::remove_all(Data / "credentials");
        EraseServer();
        StartAsNewcomer();
        ASSERT_TRUE(Play(FirstBingo) && OnToRoom(2));
        if (plays)
            ASSERT_TRUE(TapOn("CardSelectButton_2") && WaitForFirstBall() && EndMatch(0));
        ASSERT_TRUE(Play("until Level2 ButtonClose"));
        ASSERT_TRUE(OpenRoom(2) && Play("tap CardSelectButton_2\nwait \"A mystery ball\""));
    }
}

TEST_F(FirstMinutesTest, TheLastTreatTellsOfTheStore) {
    StartWithDue({7}, {.Progress = 1, .Items = {{BnItemDefId::TREATS, 1}}});
    ASSERT_TRUE(BeginMatch(2) && Play("fire\nwait \"Out of treats\"\ntap DiamondButton\nwait 0.1", 200));
    EXPECT_THAT(Done(), testing::EndsWith(",7"));
}

TEST_F(FirstMinutesTest, TheCollectionTheWheelAndTheTeamAreExplainedOnce) {
    StartWithDue({8, 2002, 2004}, {.Progress = 8});
    Server().Items.Change(UserId(), {{3001, 0, 1}});  // the badger is rescued
    Give({});
    BingoPopup::ShowCollection();
    ASSERT_TRUE(Play("wait \"Tap a friend\""));
    Top<CollectionDisplayController>()->ShowCharacterProgress(3001);
    Top<CollectionDisplayController>()->ShowSpin(3001);
    ASSERT_TRUE(Play("wait \"Spin for what\"") && IsDone(2002) && ComeToRest());
    ASSERT_TRUE(OpenRoom(8) && Play("wait \"who comes along\"\ntap Slot1\nwait 0.1"));
    EXPECT_THAT(Done(), testing::EndsWith("2004,2002,8"));
}

}  // namespace
}  // namespace bingo
