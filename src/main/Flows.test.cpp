#include <gmock/gmock.h>

#include "app/EventBus.h"
#include "app/Events.h"
#include "app/WorldStateKeys.h"
#include "app/scene/BingoSceneTools.h"
#include "behaviour/TreeTest.h"
#include "flows/BingoFlowGameplayStart.h"
#include "flows/BingoFlowTools.h"
#include "foundation/saving/Files.h"
#include "main/GameTest.h"
#include "map/PopupPostGameplay.h"
#include "map/PopupPreGameplay.h"
#include "match/BingoGame.h"
#include "match/popup/GameplayPopups.h"
#include "online/records/BnCommon.h"
#include "player/InventoryTools.h"
#include "ui/BackQuitCheck.h"
#include "ui/BingoPopup.h"

namespace bingo {

using testing::IsEmpty;

class FlowTest : public GameTest {
  protected:
    FlowTest() { Start(); }
};

TEST_F(FlowTest, WinningOffersTheNextRoom) {
    ASSERT_TRUE(OpenRoom(1));
    const std::int64_t diamonds = Owned(BnItemDefId::SOFT_CURRENCY);
    EXPECT_TRUE(TapOn("CardSelectButton_2"));
    ASSERT_TRUE(WaitForFirstBall());
    EXPECT_EQ(diamonds - Owned(BnItemDefId::SOFT_CURRENCY), 4);
    ASSERT_TRUE(Play("play\nuntil ButtonNext ButtonContinue", 400));
    EXPECT_GT(Owned(InventoryTools::GetStarItemDefId(1)), 0);
    EXPECT_TRUE(TapOn("ButtonNext"));
    ASSERT_TRUE(WaitFor<PopupPreGameplay>());
    EXPECT_EQ(BingoService::Screen->GetScreen<PopupPreGameplay>()->RoomId, 2);
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

// Ten matches, since each should reuse the objects of the one before.
TEST_F(FlowTest, QuittingAMatchLeaksNothing) {
    std::size_t objects = 0;
    for (int match = 0; match < 10; ++match) {
        ASSERT_TRUE(OpenRoom(1));
        EXPECT_TRUE(TapOn("CardSelectButton_4"));
        ASSERT_TRUE(WaitForFirstBall());
        PlayFor(10);
        PressBack();
        EXPECT_TRUE(TapOn("ButtonLeave"));
        ASSERT_TRUE(WaitFor<PopupPostGameplay>());
        EXPECT_FALSE(BingoService::WorldState->GetEntry(WorldStateKeys::USER_QUITTING, true));
        PressBack();
        ASSERT_TRUE(ComeToRest());

        const SceneObject& root = Game->Stage().Root;
        const std::size_t pooled = root.FindChild("SceneObjectPool")->FindAllBelow<Component>().size();
        const std::size_t count = root.FindAllBelow<Component>().size() - pooled;
        if (match > 1)
            EXPECT_EQ(count, objects) << "after match " << match + 1;
        objects = count;
    }
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(FlowTest, DefeatOffersTheRoomAgain) {
    ASSERT_TRUE(OpenRoom(1));
    const std::string asked =
        BingoService::Screen->GetScreen<PopupPreGameplay>()->ObjectivePanel->LabelScore->Caption;
    EXPECT_TRUE(TapOn("CardSelectButton_4"));
    ASSERT_TRUE(WaitFor<PopupGameplayObjectives>());
    EXPECT_EQ(BingoService::Screen->GetScreen<PopupGameplayObjectives>()->LabelScore->Caption, asked);
    ASSERT_TRUE(Play("wait ButtonBuyBingos\ntap Popup_BonusBingo/ButtonClose", 400));
    ASSERT_TRUE(WaitFor<PopupGameplayFinish>());
    EXPECT_TRUE(Shows("Match over!"));
    ASSERT_TRUE(WaitFor<PopupPostGameplay>());
    EXPECT_EQ(Owned(InventoryTools::GetStarItemDefId(1)), 0);
    EXPECT_TRUE(TapOn("ButtonAgain"));
    ASSERT_TRUE(WaitFor<PopupPreGameplay>());
    EXPECT_EQ(BingoService::Screen->GetScreen<PopupPreGameplay>()->RoomId, 1);
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(FlowTest, LastBallCanStillBeDaubed) {
    ASSERT_TRUE(BeginMatch(1));
    BingoGame& game = *BingoService::Game;
    game.BingoGameStatsHandler.BingoCounter.SetLimit(1000);  // opponents don't end the match
    while (game.BallHopper.HasBalls())
        Step();
    PressBack();
    EXPECT_FALSE(BackQuitCheck::IsAsking());
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1) << "the options, as before that ball";
    PressBack();
    EXPECT_TRUE(game.IsDaubing);
    PlayFor(game.BallHopper.TimeBetweenBalls);
    EXPECT_FALSE(game.IsDaubing);
}

TEST_F(FlowTest, PerfectMatchesHaveNoSlip) {
    const auto call = [](BingoSquare& square) {
        BingoService::Game->BallHopper.EnqueuePresetBallBingo(square.GetValue());
        BingoService::Game->PullBall();
    };
    const struct {
        const char* Name;
        std::function<void(BingoSquare&)> Do;  // to a square that isn't called yet
        bool IsPerfect;
    } cases[] = {{"all are daubed", [](BingoSquare&) {}, true},
                 {"a power play was quicker",
                  [&](BingoSquare& square) {
                      square.SetStates(BingoSquareState::DaubedFlipper);
                      call(square);
                  },
                  true},
                 {"one is missed", call, false},
                 {"one is wrong", [](BingoSquare& square) { BingoService::Game->TapSquare(square); }, false}};
    bool isPerfect = false;
    const auto note = [&](const OnRequirementAdd& event) {
        isPerfect |= event.Type == BnRequirementType::PerfectDaub;
    };
    BingoService::EventBus->AddListener<OnRequirementAdd>(&note);
    for (const auto& each : cases) {
        ASSERT_TRUE(BeginMatch(1, 1));
        BingoGame& game = *BingoService::Game;
        game.DaubingTool.DaubSquaresCalled();
        each.Do(*std::ranges::find_if(game.Cards[0].Squares, [&](const BingoSquare& square) {
            return square.GetValue() != 0 && !game.BallHopper.IsBallCalled(square.GetValue());
        }));
        isPerfect = false;
        ASSERT_TRUE(EndMatch(0));
        EXPECT_EQ(isPerfect, each.IsPerfect) << each.Name;
    }
    BingoService::EventBus->RemoveListener<OnRequirementAdd>(&note);
}

TEST_F(FlowTest, ChallengeCountsWhatAMatchHasWon) {
    std::map<std::string, std::int64_t> counted;
    const auto count = [&](const OnRequirementAdd& event) {
        if (event.Type.starts_with("LevelCompleted") || event.Type == BnRequirementType::StarsEarned)
            counted[std::string(event.Type)] += event.AddTo;
    };
    BingoService::EventBus->AddListener<OnRequirementAdd>(&count);
    const std::pair<int, decltype(counted)> cases[] = {
        {2, {{"LevelCompletedSuccess", 1}, {"LevelCompletedSuccessNew", 1}, {"StarsEarned", 2}}},
        {3, {{"LevelCompletedSuccess", 1}, {"StarsEarned", 3}}},
        {0, {{"LevelCompletedFailure", 1}}}};
    for (const auto& [stars, expected] : cases) {
        counted.clear();
        ASSERT_TRUE(PlayMatch(1, stars));
        EXPECT_EQ(counted, expected) << stars;
    }
    BingoService::EventBus->RemoveListener<OnRequirementAdd>(&count);
}

TEST_F(FlowTest, MatchesAndRoomsOpenWithoutOldPopups) {
    BingoPopup::Show<PopupException>();
    BingoFlowTools::Start(BingoFlowGameplayStart({.RoomId = 1, .CardNumber = 4}));
    ASSERT_TRUE(WaitForFirstBall());
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    BingoService::Game->BonusBingosHandler.IsEnabled = false;
    while (BingoService::Game->CanPlayOn())
        Game->Stage().Step();
    PressBack();  // after the last ball
    EXPECT_FALSE(BackQuitCheck::IsAsking());

    ASSERT_TRUE(WaitFor<PopupPostGameplay>());
    Game->Stage().Keys.Press(BackKey);
    Game->Stage().Keys.Release(BackKey);
    PlayFor(0.3);
    PressBack();  // once more, before the return to the map begins
    PlayFor(5);
    ASSERT_TRUE(BackQuitCheck::IsAsking());
    EXPECT_TRUE(TapOn("Button1"));
    ASSERT_TRUE(OpenRoom(1));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1);
}

TEST_F(FlowTest, AFailedMatchStartCostsNothing) {
    const std::int64_t diamonds = Owned(BnItemDefId::SOFT_CURRENCY);
    BingoFlowTools::Start(BingoFlowGameplayStart({.RoomId = 1, .CardNumber = 3}));
    ASSERT_TRUE(WaitFor<PopupError>());
    PressBack();
    ASSERT_TRUE(OpenRoom(1));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1);
    EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), diamonds);
}

TEST_F(FlowTest, AFailedFlowReturnsToTheMap) {
    struct Failing {
        Routine<> Do() {
            const InteractionBlock block;
            Darkness darkness;
            co_await darkness.FadeOut();
            BingoSceneTools::ShowScene("");  // as on the way to a match
            BingoPopup::Show<PopupExtraDaub>();
            throw std::runtime_error("out of order");
        }
    };
    BingoFlowTools::Start(Failing());
    ASSERT_TRUE(WaitFor<PopupError>());
    PressBack();
    EXPECT_TRUE(OpenRoom(1));
}

TEST_F(FlowTest, ReportsThatNothingCanBeSaved) {
    Game.reset();
    std::filesystem::remove_all(Data / "cache");
    WriteFile(Data / "cache", "no folder");
    Launch();
    ASSERT_TRUE(WaitFor<PopupError>());
    const PopupError* const error = BingoService::Screen->GetScreen<PopupError>();
    ASSERT_TRUE(error && error->IsOnTop());
    EXPECT_THAT(error->LabelDescription->Caption, testing::HasSubstr("could not be saved"));
}

TEST_F(FlowTest, ABehaviourTreeOpensTheFirstRoom) {
    TestTree tree("SequenceNode\n  OpenPreGameNode\n  WaitFramesNode numFramesToWait=60\n  ClosePopupNode");
    EXPECT_EQ(tree.Ticks(), "R");
    EXPECT_TRUE(WaitFor<PopupPreGameplay>());
    EXPECT_EQ(tree.Ticks(60).back(), 'C');
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
}

}  // namespace bingo
