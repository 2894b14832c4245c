#include "match/BlockerManager.h"

#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "match/MatchTest.h"

namespace bingo {

using State = BingoSquareState;

class BlockerManagerTest : public testing::Test {
  protected:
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

    TestMatch Match;
    BingoCard& Card = Match->Cards[0];
};

TEST_F(BlockerManagerTest, SandIsClearedByADaubBesideIt) {
    Cover(6, 1);
    EXPECT_EQ(Card.Squares[6].GetBlockerArt(), "IMG_blocker_sand");
    Hit(6);  // no tap reaches it
    Hit(0);  // too far
    EXPECT_TRUE(Card.Squares[6].HasStatesAny(State::Blocked));
    Hit(7);
    EXPECT_FALSE(Card.Squares[6].HasStatesAny(State::CombinedBlocker));
    EXPECT_EQ(Card.Squares[6].GetBlockerArt(), "");
    Match.Step();
    EXPECT_TRUE(Card.Squares[6].HasStatesAll(State::DaubedCorrectly));  // its number was called before
}

TEST_F(BlockerManagerTest, BallTakesTwoHits) {
    Cover(6, 12);
    Match->TapSquare(Card.Squares[6]);  // its number was not called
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

TEST_F(BlockerManagerTest, UnknownKindCoversNothing) {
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

TEST_F(BlockerManagerTest, PatternOfTheRoomLiesOnEachCard) {
    TestMatchOptions options{.Cards = 2};
    options.Tuning.BlockerPattern = {0, 1};
    Match.SetUp(options);
    for (const BingoCard& card : Match->Cards)
        EXPECT_TRUE(card.Squares[1].HasStatesAny(State::Blocked));
    Match.SetUp({.Cards = 2});
    EXPECT_FALSE(Match->Cards[1].Squares[1].HasStatesAny(State::Blocked));
}

}  // namespace bingo
