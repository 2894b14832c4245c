#include "match/OpponentActionManager.h"

#include <gmock/gmock.h>

#include <set>

#include "match/MatchTest.h"

namespace bingo {

TEST(Distribution, InterpolatesBothWays) {
    Distribution distribution;
    distribution.Set(std::array{0, 0, 3, 2, 0, 4});  // cumulative: 0, 0, 3, 5, 5, 9
    for (const auto& [range, domain] :
         {std::pair{4.0, 2.5}, {5.0, 3.0}, {0.0, 0.0}, {1.0, 4 / 3.0}, {4.7, 2.85}, {99, 5}})
        EXPECT_DOUBLE_EQ(distribution.GetDomainAt(range), domain) << range;
    EXPECT_DOUBLE_EQ(distribution.GetRangeAt(2.5), 4);
    EXPECT_DOUBLE_EQ(distribution.GetRangeAt(7), 9);
}

class OpponentsTest : public testing::Test {
  public:
    void HandleBingoCalled(const OnBingoCalled& call) { Callers.push_back(call.SocialUser); }

  protected:
    OpponentsTest() {
        Options.Tuning.BallNumber = 5;
        Options.Tuning.DistributionBingo = {1, 2, 3, 2, 2};
        Options.Tuning.DistributionObjective = {0, 1, 2, 1, 0};
        Options.Tuning.PlayerNumber = 20;
        Options.Tuning.PassRate = 50;
        Match.Bus.AddListener<OnBingoCalled>({this, &OpponentsTest::HandleBingoCalled});
    }
    int BingoLimit() { return Match->BingoGameStatsHandler.BingoCounter.BingoLimit(); }

    TestMatch Match;
    TestMatchOptions Options;
    std::vector<const ISocialUser*> Callers;
};

TEST_F(OpponentsTest, PassRateLimitsTheBingos) {
    Match.SetUp(Options);
    EXPECT_EQ(BingoLimit(), 23);
    Match->BingoGameStatsHandler.BingoCounter.SetLimit(999);
    Match.PlayFor(300);  // far beyond the fifth ball
    EXPECT_EQ(Callers.size(), 50);
}

TEST_F(OpponentsTest, RoomWithoutRecordsHasOneBingo) {
    Options.Tuning.DistributionBingo = Options.Tuning.DistributionObjective = {0, 0, 0, 0, 0};
    Options.Tuning.PlayerNumber = 9999;
    Match.SetUp(Options);
    EXPECT_EQ(BingoLimit(), 1);
    Match.PlayFor(300);
    EXPECT_TRUE(Callers.empty());
}

TEST_F(OpponentsTest, CallsFollowTheirBallUnlessDelayed) {
    Options.Tuning.DistributionBingo = {10, 0, 0, 0, 0};
    Match.SetUp(Options);
    Match->BingoGameStatsHandler.BingoCounter.SetLimit(999);
    Match.PlayFor(0.4);
    EXPECT_EQ(Callers.size(), 0);
    Match.PlayFor(1.3);
    EXPECT_EQ(Callers.size(), 50);

    Match.SetUp(Options);
    Match->BingoGameStatsHandler.BingoCounter.SetLimit(999);
    Match->OpponentActionManager.OffsetTimeActionDelay(2 * Match->BallHopper.TimeBetweenBallsMatch);
    Match.PlayFor(6.3);
    EXPECT_EQ(Callers.size(), 50);
    Match.PlayFor(1.6);
    EXPECT_EQ(Callers.size(), 100);
}

TEST_F(OpponentsTest, RandomCallsKeepToTheirBalls) {
    RandomActionCreator creator(Match->OpponentsManager, 3, 50, 3);
    Match->OpponentActionManager.Init(creator);
    Match->BingoGameStatsHandler.BingoCounter.SetLimit(999);
    for (int ball = 1; ball <= 75; ++ball) {
        const std::size_t before = Callers.size();
        Match.Begin();
        Match.PlayFor(2);
        EXPECT_LE(Callers.size() - before, ball >= 3 && ball <= 50 ? 2 : 0) << ball;
    }
    EXPECT_FALSE(Callers.empty());
}

TEST(OpponentsManager, EachCallsTwiceThenOnlyStrangers) {
    OpponentsManager opponents;
    opponents.Init({"ann", "me", "bob", "ann", "eve"}, 4, 2, "me");
    std::multiset<std::string> callers;
    for (int i = 0; i < 9; ++i)
        callers.insert(opponents.GetSocialUserForAction().GetFacebookUserId());
    EXPECT_THAT(callers, testing::ElementsAre("", "", "", "", "", "ann", "ann", "bob", "bob"))
        << "strangers fill the places of those who can't play, and make all further calls";
}

}  // namespace bingo
