#include "match/BlockerManager.h"

#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "match/MatchTest.h"

namespace bingo {

using State = BingoSquareState;

class BlockerManagerTest : public testing::Test {
  protected:
    BlockerManagerTest() {
        for (const auto& [type, name] : {std::pair(2, "BlockerMud"),
                                         {3, "BlockerGrass"},
                                         {4, "BlockerSnow"},
                                         {21, "BlockerDisc1"},
                                         {22, "BlockerDisc2"}})
            Match.AddTree(type, name);
    }
    void Cover(int index, int type) {
        Match->BlockerManager.CreateBlocker(Card.Squares[index], type);
        Match.Step();
    }
    // Calls the number of the square and taps it.
    void Hit(int index) {
        Match->BallHopper.EnqueuePresetBallBingo(Card.Squares[index].GetValue());
        Match->PullBall();
        Match->TapSquare(Card.Squares[index]);
        Match.Step();
    }

    bool IsCovered(int index) const { return Card.Squares[index].HasStatesAny(State::CombinedBlocker); }

    TestMatch Match;
    BingoCard& Card = Match->Cards[0];
};

TEST_F(BlockerManagerTest, AdjacentDaubClearsSand) {
    Cover(6, 1);
    EXPECT_EQ(Card.Squares[6].GetBlockerArt(), "IMG_blocker_sand");
    Hit(6);  // taps don't reach sand
    Hit(0);  // diagonal neighbours don't count
    EXPECT_TRUE(Card.Squares[6].HasStatesAny(State::Blocked));
    Hit(7);
    EXPECT_FALSE(Card.Squares[6].HasStatesAny(State::CombinedBlocker));
    EXPECT_EQ(Card.Squares[6].GetBlockerArt(), "");
    Match.Step();
    EXPECT_TRUE(Card.Squares[6].HasStatesAll(State::DaubedCorrectly));  // its number was called before
}

TEST_F(BlockerManagerTest, YellowBallTakesTwoHits) {
    Cover(6, 12);
    Match->TapSquare(Card.Squares[6]);  // no hit: its number was not called
    Match.Step();
    EXPECT_EQ(Card.Squares[6].GetBlockerArt(), "IMG_tennisBall_yellow");
    Hit(6);
    EXPECT_EQ(Card.Squares[6].GetBlockerArt(), "IMG_tennisBall_green");
    EXPECT_TRUE(Card.Squares[6].HasStatesAny(State::BlockedDaubable));
    Hit(6);
    Match.Step();
    EXPECT_TRUE(Card.Squares[6].HasStatesAll(State::DaubedCorrectly));
    EXPECT_FALSE(Match->BlockerManager.GetOnSquare(Card.Squares[6]));
}

TEST_F(BlockerManagerTest, KindDecidesWhatAHitLeaves) {
    Cover(6, 3);
    Cover(8, 2);
    const int underGrass = Card.Squares[6].GetValue(), underMud = Card.Squares[8].GetValue();
    Hit(7);
    EXPECT_EQ(Card.Squares[6].GetBlockerArt(), "IMG_blocker_sand");
    EXPECT_EQ(Card.Squares[6].GetValue(), underGrass);
    EXPECT_FALSE(IsCovered(8));
    EXPECT_NE(Card.Squares[8].GetValue(), underMud);
}

TEST_F(BlockerManagerTest, OnlySnowMeltsAtABingo) {
    Cover(20, 4);
    Cover(24, 1);
    for (const int index : {0, 1, 2, 3, 4})
        Hit(index);
    EXPECT_TRUE(IsCovered(20));
    Match->CallBingo(Card);
    Match.Step();
    EXPECT_FALSE(IsCovered(20));
    EXPECT_TRUE(IsCovered(24));
}

TEST_F(BlockerManagerTest, DirectHitsWearTheDisc) {
    Cover(6, 22);
    const BlockerComponent& disc = *Match->BlockerManager.GetOnSquare(Card.Squares[6]);
    Hit(7);
    EXPECT_FALSE(IsCovered(6));
    EXPECT_EQ(disc.Type, 22);

    const int second = disc.Square->CardSquareIndex;
    Hit(second);
    EXPECT_FALSE(IsCovered(second));
    EXPECT_EQ(disc.Type, 21);

    const int third = disc.Square->CardSquareIndex;
    Hit(third);
    Match.Step();
    EXPECT_TRUE(Card.Squares[third].HasStatesAll(State::DaubedCorrectly));
    EXPECT_EQ(CreateValidSquaresList(Match->Cards, State::CombinedBlocker).size(), 25u);
}

TEST_F(BlockerManagerTest, WornOutDiscStaysGone) {
    Cover(6, 21);
    for (const int index : {6, 7}) {
        Match->BallHopper.EnqueuePresetBallBingo(Card.Squares[index].GetValue());
        Match->PullBall();
    }
    for (const int index : {6, 7})  // the second daub, next to the disc, comes in the same step
        Match->TapSquare(Card.Squares[index]);
    Match.PlayFor(0.1);
    EXPECT_TRUE(Card.Squares[6].HasStatesAll(State::DaubedCorrectly)) << "its number was called";
    EXPECT_EQ(CreateValidSquaresList(Match->Cards, State::CombinedBlocker).size(), 25u);
}

TEST_F(BlockerManagerTest, DiscWithNowhereToLandWearsOut) {
    Cover(6, 22);
    for (BingoSquare& square : Card.Squares)
        square.SetStates(State::HasCalledBall);
    Hit(7);
    EXPECT_EQ(Card.Squares[6].GetBlockerArt(), "IMG_blockerDisc01");
    Hit(5);
    EXPECT_FALSE(IsCovered(6));
}

TEST_F(BlockerManagerTest, UnknownTypeCoversNothing) {
    const LogTest log;
    Cover(6, 77);
    EXPECT_EQ(log.Texts.size(), 1);
    EXPECT_FALSE(Card.Squares[6].HasStatesAny(State::CombinedBlocker));
    EXPECT_FALSE(Match->BlockerManager.GetOnSquare(Card.Squares[6]));

    Cover(6, 1);
    EXPECT_FALSE(Match->BlockerManager.GetOnSquare(Card.Squares[6])->SetTypeId(*Match, 77, true));
    EXPECT_EQ(Card.Squares[6].GetBlockerArt(), "IMG_blocker_sand");
}

TEST_F(BlockerManagerTest, MovesWithItsArt) {
    Cover(6, 12);
    Match->BlockerManager.GetOnSquare(Card.Squares[6])->MoveToNewSquare(*Match, Card.Squares[20]);
    EXPECT_FALSE(Card.Squares[6].HasStatesAny(State::CombinedBlocker));
    EXPECT_EQ(Card.Squares[20].GetBlockerArt(), "IMG_tennisBall_yellow");
    Hit(20);
    EXPECT_EQ(Card.Squares[20].GetBlockerArt(), "IMG_tennisBall_green");
}

TEST_F(BlockerManagerTest, ReplacementIsNotHitAtOnce) {
    Cover(6, 1);
    Hit(6);
    Match->BlockerManager.DestroyBlocker(Match->BlockerManager.GetOnSquare(Card.Squares[6])->Id);
    Cover(6, 12);
    EXPECT_EQ(Card.Squares[6].GetBlockerArt(), "IMG_tennisBall_yellow");
}

TEST_F(BlockerManagerTest, RoomBlockersCoverEachCard) {
    TestMatchOptions options{.Cards = 2};
    options.Tuning.BlockerPattern = {0, 1};
    Match.SetUp(options);
    for (const BingoCard& card : Match->Cards)
        EXPECT_TRUE(card.Squares[1].HasStatesAny(State::Blocked));
    Match.SetUp({.Cards = 2});
    EXPECT_FALSE(Match->Cards[1].Squares[1].HasStatesAny(State::Blocked));
}

}  // namespace bingo
