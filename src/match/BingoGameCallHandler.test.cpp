#include "match/BingoGameCallHandler.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "match/MatchTest.h"

namespace bingo {

class BingoGameCallHandlerTest : public testing::Test {
  public:
    void HandleBingoCalled(const OnBingoCalled& call) {
        Calls += fmt::format("{} {}/{} +{}, ", call.IsUser ? "player" : "opponent", call.BingoOrder,
                             call.BingoLimit, call.BingoCount);
    }
    void HandleRequirementAdd(const OnRequirementAdd& requirement) {
        Requirements.emplace_back(requirement.Type);
    }

  protected:
    BingoGameCallHandlerTest() {
        Match.Bus.AddListener<OnBingoCalled>({this, &BingoGameCallHandlerTest::HandleBingoCalled});
        Match->BingoGameStatsHandler.BingoCounter.SetLimit(3);
    }

    TestMatch Match;
    BingoCard& Card = Match->Cards[0];
    std::string Calls;
    std::vector<std::string> Requirements;
};

TEST_F(BingoGameCallHandlerTest, PlayerAndOpponentsShareTheBingos) {
    const SocialUser opponent;
    Match->BingoGameCallHandler.OnBingoCallOpponent(opponent);
    Card.BingoBitmask = BingoPatterns::Standard[0] | BingoPatterns::Standard[1];
    Match->CallBingo(Card);
    Match->BingoGameCallHandler.OnBingoCallOpponent(opponent);  // no bingo is left
    Card.BingoBitmask |= BingoPatterns::Standard[2];
    Match->CallBingo(Card);  // but the player's call always counts
    EXPECT_EQ(Calls, "opponent 1/3 +0, player 1/3 +2, player 3/3 +1, ");
    EXPECT_EQ(Match->BingoGameStatsHandler.ScoreTotal(), 200);  // 100 for each call, not for each bingo
}

TEST_F(BingoGameCallHandlerTest, UnappliedCallsScoreWithoutAnnouncement) {
    Card.BingoBitmask = BingoPatterns::Standard[0];
    Match->BingoGameCallHandler.OnBingoCallUser(Card, false, false);
    EXPECT_EQ(Calls, "");
    EXPECT_EQ(Match->BingoGameStatsHandler.ScoreTotal(), 100);
    EXPECT_TRUE(Card.Squares[0].HasStatesAny(BingoSquareState::HasBingo));
}

TEST_F(BingoGameCallHandlerTest, FullCardMeetsManyRequirements) {
    Match.Bus.AddListener<OnRequirementAdd>({this, &BingoGameCallHandlerTest::HandleRequirementAdd});
    Card.BingoBitmask = (1 << 25) - 1;
    Match->CallBingo(Card);
    EXPECT_THAT(Requirements, testing::UnorderedElementsAre("FourCornerBingo", "BlackoutBingo", "Score",
                                                            "Bingo", "BingoLines", "FullCard"));
    Requirements.clear();
    Match->CallBingo(Card);
    EXPECT_THAT(Requirements, testing::ElementsAre("BlackoutBingo"));
}

}  // namespace bingo
