#include "match/BallHopper.h"

#include <gmock/gmock.h>

#include "match/MatchTest.h"

namespace bingo {
namespace {

BnMatchTuningDto MysteryTuning() {
    BnMatchTuningDto tuning = PlainTuning();
    tuning.BonusBall = {{1, RoomBonus::SCORE, 50}};  // a mystery ball whenever one may come
    return tuning;
}

// Pulls balls and returns a letter for each: n for a number, ? for a mystery ball, + for an added ball.
std::string Pull(TestMatch& match, int count) {
    std::string balls;
    while (count-- > 0) {
        const auto ball = match->BallHopper.PullBall();
        balls += !ball                           ? '-'
                 : ball->Type == BallType::Bonus ? '?'
                 : ball->Type == BallType::Added ? '+'
                                                 : 'n';
    }
    return balls;
}

}  // namespace

TEST(BallHopperStruct, LastBallFillsEachGap) {
    BallHopperStruct bag;
    bag.Init();
    bag.RemoveValue(11);
    EXPECT_EQ(bag.GetValueAt(10), 75);
    bag.AddValue(30);
    bag.AddValue(30);
    EXPECT_EQ(bag.GetBallCount(), 76);
    bag.RemoveValue(30);  // removes all three, the added ones first
    EXPECT_EQ(bag.GetBallCount(), 73);
    EXPECT_EQ(bag.GetValueAt(29), 74);
}

TEST(BallHopper, CallsEachNumberOnce) {
    TestMatch match;
    std::set<int> values;
    for (int i = 0; i < 75; ++i)
        values.insert(match->BallHopper.PullBall()->Value);
    EXPECT_EQ(values.size(), 75);
    EXPECT_FALSE(match->BallHopper.HasBalls());
    EXPECT_EQ(match->BallHopper.PullBall(), std::nullopt);
    EXPECT_EQ(match->BallHopper.BallSequenceAll, 75);
}

TEST(BallHopper, PullsAMysteryBallAfterTwoNumbers) {
    TestMatch match({.Tuning = MysteryTuning()});
    EXPECT_EQ(Pull(match, 7), "nn?nn?n");
    EXPECT_EQ(match->BallHopper.BallRemainingNumber(), 70);

    match->RoomBonusManager.BonusBallsEnabled = false;
    EXPECT_EQ(Pull(match, 4), "nnnn");
    match->BallHopper.EnqueuePresetBallBonus(RoomBonus::HEAT, 1);  // queued mystery balls still come
    EXPECT_EQ(Pull(match, 2), "?n");
}

TEST(BallHopper, MayPullTwoMysteryBallsInARow) {
    TestMatch match({.Tuning = MysteryTuning()});
    match->BallHopper.DoubleMysteryBallChance = 101;
    EXPECT_EQ(Pull(match, 8), "nn??nn??");
}

TEST(BallHopper, QueuedBallsComeFirst) {
    TestMatch match;
    match->BallHopper.EnqueuePresetBallBingo(42);
    match->BallHopper.EnqueuePresetBallBingo(42);  // already called by then: a random ball comes
    match->BallHopper.EnqueuePresetBallBingo(7);
    EXPECT_EQ(match->BallHopper.PullBall()->Value, 42);
    EXPECT_NE(match->BallHopper.PullBall()->Value, 42);
    EXPECT_EQ(match->BallHopper.PullBall()->Value, 7);
}

TEST(BallHopper, AddedBallsMakeANumberLikelier) {
    TestMatch match;
    EXPECT_TRUE(match->BallHopper.TryAddBallValue(42, 10'000));
    EXPECT_EQ(Pull(match, 2), "+n");
    EXPECT_TRUE(match->BallHopper.IsBallCalled(42));
    for (const int value : {-1, 0, 42, 76}) {
        EXPECT_FALSE(match->BallHopper.TryAddBallValue(value, 1)) << value;
        EXPECT_EQ(match->BallHopper.IsBallAdded(value), value == 42) << value;
    }
}

TEST(BallHopper, HoldsDueBallsWhilePaused) {
    TestMatch match;
    match->HopperPaused = true;
    match.PlayFor(60);
    EXPECT_EQ(match->BallHopper.BallSequence, 0);
    match->HopperPaused = false;
    match.Step();
    EXPECT_EQ(match->BallHopper.BallSequence, 1);
}

}  // namespace bingo
