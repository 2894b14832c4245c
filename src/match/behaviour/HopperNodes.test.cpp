#include "behaviour/TreeTest.h"
#include "match/MatchTest.h"

namespace bingo {

TEST(HopperNodes, QueueBalls) {
    TestMatch match;
    TestTree preset("SequenceNode\n  HopperPresetBallNode\n  HopperPullBallNode");
    EXPECT_EQ(preset.Ticks(), "F");
    EXPECT_FALSE(match->LastBallCalled()) << "0 can't be queued";
    preset.Blackboard.InsertEntry<int>("PresetBallValue", 42);
    EXPECT_EQ(preset.Ticks(), "C");
    EXPECT_EQ(match->LastBallCalled()->Value, 42);

    EXPECT_EQ(TestTree("SetNextFlipperBallNode m_FlipperPostCount=2 m_FlipperBallType=8").Ticks(), "C");
    TestTree isFlipper("SequenceNode\n  HopperPullBallNode\n  CheckIfFlipperBallNode");
    EXPECT_EQ(isFlipper.Ticks(4), "FFCF");
    EXPECT_EQ(match->GetBall(4).Bonus, RoomBonus::HEAT);
}

TEST(HopperNodes, AddBallsOfUncalledNumbers) {
    TestMatch match;
    BingoSquare& square = match->Cards[0].Squares[0];
    TestTree tree("SequenceNode\n  HopperAddBallNode\n  AddBallAnimationNode");
    EXPECT_EQ(tree.Ticks(), "F");
    tree.Blackboard.InsertEntry<BingoSquare*>("Square_Selected", &square);
    tree.Blackboard.InsertEntry<int>("AddBallCount", 10'000);
    EXPECT_EQ(tree.Ticks(), "C");
    match->PullBall();
    EXPECT_EQ(match->LastBallCalled()->Value, square.GetValue()) << "other numbers are very unlikely";
    EXPECT_EQ(tree.Ticks(), "F");

    EXPECT_EQ(TestTree("BingoBallClickNode").Ticks(), "C");
    EXPECT_TRUE(square.HasStatesAny(BingoSquareState::DaubedCorrectly))
        << "tapping an added ball daubs its number";
}

TEST(HopperNodes, SetThePace) {
    TestMatch match;
    match.Step();
    EXPECT_EQ(TestTree("SetGameSpeedNode m_GameSpeed=1").Ticks(), "C");
    match.PlayFor(2.1);
    EXPECT_EQ(match->BallHopper.BallSequence, 3);
    EXPECT_EQ(TestTree("SetGameSpeedNode").Ticks(), "C");
    EXPECT_EQ(TestTree("ResetBallHopperTimerNode").Ticks(), "C");
    match.Step();
    EXPECT_EQ(match->BallHopper.BallSequence, 4);
    EXPECT_EQ(TestTree("PauseBallHopperNode m_SetPaused=True").Ticks(), "C");
    match.PlayFor(20);
    EXPECT_EQ(match->BallHopper.BallSequence, 4);
    EXPECT_EQ(TestTree("PauseBallHopperNode").Ticks(), "C");
    match.Step();
    EXPECT_EQ(match->BallHopper.BallSequence, 5);
}

TEST(HopperNodes, WaitForTheNextBallOfAKind) {
    TestMatch match;
    TestTree any("WaitForNewBallNode");
    TestTree flipper("WaitForNewBallNode m_FlipperBall=True");
    const auto tick = [&] { return any.Ticks() + flipper.Ticks(); };
    EXPECT_EQ(tick(), "RR");
    match->PullBall();
    EXPECT_EQ(tick(), "CR");
    EXPECT_EQ(any.Blackboard.GetEntry<int>("LAST_BALL_VALUE", 0), match->LastBallCalled()->Value);
    EXPECT_EQ(tick(), "RR");
    match->BallHopper.EnqueuePresetBallBonus(RoomBonus::HEAT, 1);
    match->PullBall();
    EXPECT_EQ(tick(), "CC");
    while (match->BallHopper.HasBalls())
        match->PullBall();
    EXPECT_EQ(tick(), "CR");
    EXPECT_EQ(tick(), "FR");
}

}  // namespace bingo
