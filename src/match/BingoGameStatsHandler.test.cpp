#include "match/BingoGameStatsHandler.h"

#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "match/MatchTest.h"
#include "player/InventoryTools.h"

namespace bingo {

TEST(BingoGameStatsHandler, BingoScoreDependsOnPlaceAndCombo) {
    TestMatch match;
    match.Config.Config = {{"Tuning_ComboMultiplier_3", "2.5"}, {"Tuning_ComboMultiplier_4", "much"}};
    TestMatchOptions options;
    options.Tuning.ScoreBingoPositions = {2, 1.5, 1};
    const LogTest log;
    match.SetUp(options);
    EXPECT_EQ(log.Texts.size(), 1);  // "much" isn't a number
    BingoGameStatsHandler& stats = match->BingoGameStatsHandler;
    stats.ScoreModifier = 100;  // only for daubs

    const struct {
        int Order;
        int ComboCount;
        double Modifier;
        int Score;
    } cases[] = {
        {0, 1, 1, 200}, {1, 1, 1, 150}, {3, 1, 1, 100},   {-1, 1, 1, 100},           {1, 3, 1, 375},
        {1, 2, 1, 150}, {1, 4, 1, 150}, {1, 3, 1.5, 562}, {0, 2, 1e300, 2147483647},
    };
    for (const auto& [order, comboCount, modifier, score] : cases) {
        stats.BingoCounter.SetOrder(order);
        stats.ScoreComboModifier = modifier;
        BingoCallReport report{.BingoCount = 1, .ComboCount = comboCount};
        stats.ApplyBingoScore(report);
        EXPECT_EQ(report.Score, score) << "at " << order << ", combo of " << comboCount;
    }
    EXPECT_EQ(stats.ScoreTotal(), 2147483647);  // clamped
}

class StarsTest : public testing::Test {
  public:
    void HandleStarChanged(const OnStarChanged& change) {
        Changes.emplace_back(change.StarFrom, change.StarTo);
    }
    std::vector<std::pair<int, int>> Changes;
};

TEST_F(StarsTest, AreEarnedAtTheirThresholdsAndKept) {
    TestMatch match;
    match.Inventory.Quantities[InventoryTools::GetStarItemDefId(1)] = 2;
    match.SetUp({});
    match.Bus.AddListener<OnStarChanged>({this, &StarsTest::HandleStarChanged});
    for (const int score : {999, 1, 4000, -4500, 4500})
        match->BingoGameStatsHandler.AddScore(score);
    EXPECT_THAT(Changes, testing::ElementsAre(std::pair(0, 1), std::pair(1, 3)));
    EXPECT_EQ(match->GetReport().StarStart, 2);
    EXPECT_EQ(match->GetReport().StarEarned, 3);
}

}  // namespace bingo
