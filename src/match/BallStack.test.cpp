#include <fmt/format.h>
#include <gmock/gmock.h>

#include "match/MatchTest.h"

namespace bingo {

class BallStackTest : public testing::Test, public SilentMatchView {
  public:
    void MoveBall(const BingoBall& ball, int place) override { Balls[place] = ball.Pull; }
    void KickBall(const BingoBall& ball) override { Kicked.push_back(ball.Pull); }
    std::map<int, int> Balls;  // by place
    std::vector<int> Kicked;
};

TEST_F(BallStackTest, ShowsSixBallsAndClosesGaps) {
    TestMatch match;
    match->Init(*this);
    match->BallHopper.EnqueuePresetBallBonus(RoomBonus::SCORE, 1);
    for (int pulls = 0; pulls < 7; ++pulls)
        match->PullBall();
    EXPECT_THAT(Kicked, testing::ElementsAre(1));

    match->BallHopper.EnqueuePresetBallBonus(RoomBonus::SCORE, 1);
    match->PullBall();
    match->TapBall(8);
    match->PullBall();
    EXPECT_THAT(Kicked, testing::ElementsAre(1, 2));
    EXPECT_THAT(Balls, testing::ElementsAreArray({std::pair(0, 9), {1, 7}, {2, 6}, {3, 5}, {4, 4}, {5, 3}}));
}

TEST(AddedBall, DaubsOnlyWhileNewest) {
    TestMatch match;
    for (const int index : {0, 5}) {
        const int value = match->Cards[0].Squares[index].GetValue();
        match->BallHopper.TryAddBallValue(value, 1);
        match->BallHopper.EnqueuePresetBallBingo(value);
    }
    match->PullBall();
    match->PullBall();
    match->TapBall(1);
    match->TapBall(2);
    EXPECT_EQ(match->Cards[0].BingoBitmask, 1 << 5);
}

}  // namespace bingo
