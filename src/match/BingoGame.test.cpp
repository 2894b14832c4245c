#include "match/BingoGame.h"

#include <gmock/gmock.h>

#include "match/MatchTest.h"

namespace bingo {

// Unchecked, invalid records would break off or hang the set-up, or leave a match that can't be played.
TEST(BingoGame, InvalidRecordsChangeNothing) {
    const struct {
        const char* Mistake;
        void (*Make)(BnMatchMetaDto& meta, BnMatchTuningDto& tuning);
    } cases[] = {
        {"CardNumber is 0", [](auto& meta, auto&) { meta.CardNumber = 0; }},
        {"CardNumber is 5", [](auto& meta, auto&) { meta.CardNumber = 5; }},
        {"StarThresholds", [](auto&, auto& tuning) { tuning.StarThresholds = {1, 2}; }},
        {"Requirements", [](auto&, auto& tuning) { tuning.Requirements.clear(); }},
        {"DaubPattern", [](auto&, auto& tuning) { tuning.DaubPattern = {12, 99}; }},
        {"BingoPattern", [](auto&, auto& tuning) { tuning.BingoPattern = {-1}; }},
        {"BlockerPattern", [](auto&, auto& tuning) { tuning.BlockerPattern = std::vector(26, 0); }},
        {"DistributionBingo", [](auto&, auto& tuning) { tuning.DistributionBingo = {1, 2}; }},
        {"DistributionBingo", [](auto&, auto& tuning) { tuning.BallNumber = 0; }},
        {"DistributionObjective", [](auto&, auto& tuning) { tuning.DistributionObjective[5] = -1; }},
        {"more than 100000 times", [](auto&, auto& tuning) { tuning.PlayerNumber = 2'000'000'000; }},
    };
    TestMatch match({.Cards = 2});
    match.PlayFor(10);
    const std::string random = match->GameRandom.ToString();
    for (const auto& [mistake, make] : cases) {
        auto meta = std::make_shared<BnMatchMetaDto>(*match->Meta);
        auto tuning = std::make_shared<BnMatchTuningDto>(*match->Tuning);
        make(*meta, *tuning);
        EXPECT_THAT(BingoGame::FindMistake(meta.get(), tuning.get()),
                    testing::Optional(testing::HasSubstr(mistake)));
        EXPECT_THROW(match->InitGameplay(meta, tuning), std::invalid_argument);
    }
    EXPECT_THROW(match->InitGameplay(match->Meta, nullptr), std::invalid_argument);
    EXPECT_EQ(match->GameRandom.ToString(), random);
    EXPECT_EQ(match->Cards.size(), 2);
}

TEST(BingoGame, TreatsAbsentListsAsEmpty) {
    BnMatchTuningDto tuning = PlainTuning();
    tuning.ScoreBingoPositions.Clear(true);
    EXPECT_TRUE(tuning.BonusBall.IsAbsent() && tuning.BlockerPattern.IsAbsent() && !tuning.PowerPlayMeter);
    TestMatch match({.Tuning = tuning});
    EXPECT_FALSE(match->Cards[0].HasPattern());
    EXPECT_EQ(match->PowerPlayMeter.Icons().size(), 3);
    match.PlayFor(300);
    EXPECT_FALSE(match->CanPlayOn());
}

TEST(BingoGame, FirstBallComesWithTheFirstTick) {
    TestMatch match;
    match.Step();
    EXPECT_EQ(match->BallHopper.BallSequence, 1);
    match.PlayFor(2.9);
    EXPECT_EQ(match->BallHopper.BallSequence, 1);
    match.PlayFor(0.2);
    EXPECT_EQ(match->BallHopper.BallSequence, 2);
}

TEST(BingoGame, QuittingLeavesNoBingos) {
    TestMatchOptions options;
    options.Tuning.BnBonusBingos = {{.Quantity = 5}};
    TestMatch match(options);
    EXPECT_TRUE(match->CanPlayOn() && match->BonusBingosHandler.IsBonusBingoAvailable());
    match->GameplayEnd();
    EXPECT_FALSE(match->CanPlayOn() || match->BonusBingosHandler.IsBonusBingoAvailable());
}

TEST(BingoGame, OffersBonusBingosOnlyOnce) {
    TestMatchOptions options;
    options.Tuning.BnBonusBingos = {{.Id = 1, .Quantity = 5}, {.Id = 2, .Quantity = 500}};
    options.Tuning.DistributionBingo[0] = 1000;  // the opponents call after the first ball
    options.Tuning.PlayerNumber = 1;
    options.Tuning.HopperSpeed = 4;
    TestMatch match(options);
    match.Config.Config = {{"Tuning_BonusBingo_Count", "3"}};
    const BingoCounter& counter = match->BingoGameStatsHandler.BingoCounter;
    const int limit = counter.BingoLimit();

    BonusBingosHandler& offers = match->BonusBingosHandler;
    EXPECT_EQ(offers.TakeOffer()->Id, 1);
    EXPECT_EQ(offers.TakeOffer()->Id, 2);
    offers.ApplyBonusBingos();
    EXPECT_EQ(offers.TakeOffer(), nullptr);
    EXPECT_EQ(offers.PurchaseCount(), 2);
    EXPECT_EQ(counter.BingoLimit(), limit + 500);

    match.PlayFor(12);  // the opponents hold back for three balls
    EXPECT_EQ(counter.BingoOrder(), 0);
    match.PlayFor(2);
    EXPECT_GT(counter.BingoOrder(), 0);
}

// The number of steps doesn't depend on when the flight begins.
TEST(BingoGame, FlightOfOneSecondTakesThirtySteps) {
    TestMatch match;
    for (int start = 0; start < 200; ++start) {
        match.Time.AdvanceStep();
        for (const auto& [seconds, expected] : {std::pair{1.0, 30}, {1.1, 33}, {1.101, 34}}) {
            match->Schedule([] {}, seconds);
            int steps = 0;
            for (; match->HasTimedActions(); ++steps) {
                match.Time.AdvanceStep();
                match->ExecuteTimedActions();
            }
            ASSERT_EQ(steps, expected) << "up to step " << match.Time.Steps();
        }
    }
}

}  // namespace bingo
