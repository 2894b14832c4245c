#include "match/DaubingTool.h"

#include <gmock/gmock.h>

#include "match/MatchTest.h"

namespace bingo {

using State = BingoSquareState;

class DaubingToolTest : public testing::Test {
  public:
    void HandleRequirementAdd(const OnRequirementAdd& requirement) {
        if (requirement.Type.ends_with("Daub"))
            (Counted += requirement.Type) += " ";
    }

  protected:
    DaubingToolTest() {
        Match.Bus.AddListener<OnRequirementAdd>({this, &DaubingToolTest::HandleRequirementAdd});
    }

    void Call(const BingoSquare& square) {
        Match->BallHopper.EnqueuePresetBallBingo(square.GetValue());
        Match->PullBall();
    }

    TestMatch Match{{.Cards = 2}};
    BingoSquare& Square = Match->Cards[0].Squares[3];
    std::string Counted;
};

TEST_F(DaubingToolTest, CalledNumberCountsOnce) {
    Call(Square);
    Match->TapSquare(Square);
    Match->TapSquare(Square);
    EXPECT_TRUE(Square.HasStatesAll(State::DaubedUser | State::DaubedCorrectly));
    EXPECT_EQ(Match->Cards[0].BingoBitmask, 1 << 3);
    EXPECT_EQ(Match->BingoGameStatsHandler.ScoreTotal(), 10);
    EXPECT_EQ(Match->PowerPlayMeter.HeatCollector.HeatCurrent(), 1);
    EXPECT_EQ(Counted, "Daub CorrectDaub ");
}

TEST_F(DaubingToolTest, NextTapRemovesAWrongDaub) {
    Match->TapSquare(Square);
    EXPECT_EQ(Counted, "IncorrectDaub ");
    EXPECT_EQ(Match->Cards[0].DaubedBitmask, 1 << 3);
    EXPECT_EQ(Match->Cards[0].BingoBitmask, 0);

    Call(Square);
    Match->DaubingTool.AutoDaub(Square.GetValue());  // leaves the wrong daub to the player
    Match->TapSquare(Square);
    EXPECT_EQ(Match->Cards[0].DaubedBitmask, 0);
    EXPECT_FALSE(Square.HasStatesAny(State::DaubedUser));
    Match->TapSquare(Square);
    EXPECT_EQ(Counted, "IncorrectDaub Daub CorrectDaub ");
}

TEST_F(DaubingToolTest, FreeDaubCountsBeforeItsNumberIsCalled) {
    Match->DaubingTool.EnqueueDaub(Square, true);
    EXPECT_FALSE(Square.HasStatesAny(State::DaubedFree));
    Match.Step();
    EXPECT_TRUE(Square.HasStatesAll(State::DaubedFree | State::DaubedCorrectly));
    EXPECT_EQ(Counted, "Daub ");
}

TEST_F(DaubingToolTest, TapsDaubNothingDuringAPowerPlay) {
    Call(Square);
    Match->IsDaubing = false;
    Match->TapSquare(Square);
    EXPECT_EQ(Counted, "");
    EXPECT_EQ(Match->BingoGameInput.Squares.Items().size(), 1);  // but the square was selected

    Match->Cards[0].SetSelectionState(BingoCardSelection::Row, 1, true);
    Match->TapSquare(Square);  // in another row
    EXPECT_TRUE(Match->BingoGameInput.Rows.Items().empty());
    Match->TapSquare(Match->Cards[0].GetSquare(4, 1));
    EXPECT_EQ(Match->BingoGameInput.Rows.Items().at(0).Index, 1);
}

TEST_F(DaubingToolTest, WaitIgnoresEarlierSelections) {
    const BingoGameInput& input = Match->BingoGameInput;
    Match->TapSquare(Square);
    Match.Step();
    int frame = BingoGameInput::FrameInvalid;
    input.InitFrame(frame);
    EXPECT_FALSE(input.Squares.IsFreshTo(frame));

    Match->TapSquare(Match->Cards[1].Squares[7]);
    Match->TapSquare(Square);
    input.InitFrame(frame);
    EXPECT_TRUE(input.Squares.IsFreshTo(frame));
    ASSERT_EQ(input.Squares.Items().size(), 2);
    EXPECT_EQ(input.Squares.Items()[0].CardId, 1);
    EXPECT_EQ(input.Squares.Items()[0].Index, 7);

    for (int taps = 0; taps < 200; ++taps)
        Match->TapSquare(Square);
    EXPECT_EQ(input.Squares.Items().size(), 100);
}

}  // namespace bingo
