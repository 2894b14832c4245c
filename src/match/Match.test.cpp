#include <gmock/gmock.h>

#include "match/ExtraDaubs.h"
#include "match/TranscriptTest.h"

namespace bingo {
namespace {

// A player who acts three times a second, and makes one wrong daub and one false call of bingo.
class Player {
  public:
    explicit Player(TestMatch& match) : _match(match) {}

    void Play() {
        if (_match->Frame % 10 == 0)
            Act();
    }

  private:
    void Act() {
        if (const BingoBall* const ball = _match->LastBallCalled(); ball && ball->CanTap)
            return _match->TapBall(ball->Pull);
        for (BingoCard& card : _match->Cards)
            if (card.HasUncalledBingo() || _match->Frame == 500)
                return _match->CallBingo(card);
        for (BingoCard& card : _match->Cards)
            for (BingoSquare& square : card.Squares)
                if (WantsToDaub(square))
                    return _match->TapSquare(square);
    }
    bool WantsToDaub(const BingoSquare& square) const {
        const bool isWrong = square.GetStateBitmask() == BingoSquareState::Tautology && _match->Frame == 300;
        return isWrong || (_match->BallHopper.IsBallCalled(square.GetValue()) &&
                           !square.HasStatesAny(BingoSquareState::CombinedUndaubable));
    }

    TestMatch& _match;
};

// Runs a step after the match has ended, while daubs still land and hit blockers.
void RunOn(TestMatch& match) {
    match.Time.AdvanceStep();
    match->ExecuteTimedActions();
    match->BlockerManager.Tick();
    match->BingoGameInput.Step();
}

// Plays like the game's own flow, until the last effect is over.
void PlayToTheEnd(TestMatch& match) {
    Player player(match);
    do {
        match.Step();
        player.Play();
        if (!match->BingoGameStatsHandler.BingoCounter.HasRemaining() && match->BallHopper.HasBalls() &&
            !match->ObjectivesManager.IsCompletedAllMinimum() && match->BonusBingosHandler.TakeOffer()) {
            match->BonusBingosHandler.ApplyBonusBingos();
            match->OpponentActionManager.ClearActions();
            match.Begin();
        }
    } while (match->CanPlayOn() && match->Frame < 10'000);  // a stuck match fails, and doesn't hang
    if (!match->BallHopper.HasBalls())
        for (int steps = ToInt(match->BallHopper.TimeBetweenBalls / BingoGame::TimeStep); steps > 0;
             --steps) {
            match.Step();
            player.Play();  // the last ball can still be daubed
        }
    match->IsDaubing = false;
    for (; match->HasTimedActions(); match->ExecuteTimedActions())
        match.Time.AdvanceStep();

    if (!match->ObjectivesManager.IsCompletedAllMinimum())
        return;
    for (ExtraDaubs daubs(*match); daubs.HasNext();) {
        daubs.RollNext();
        for (int steps = 0; steps < 3; ++steps)
            RunOn(match);
    }
    while (match->HasTimedActions())
        RunOn(match);
}

struct StoredMatch {
    const char* Name;
    int Cards;
    BnRequirementDto Requirement;
};
class Match : public testing::TestWithParam<StoredMatch> {};

}  // namespace

// These numbers were worked out from the rules. Unlike a transcript, never update them from a run.
TEST(MatchWithoutPlayer, DrawsByTheRules) {
    TestMatch match({.Seed = 7, .Cards = 2, .Tuning = RichTuning()});
    std::string cards;  // * is a bonus
    for (const BingoCard& card : match->Cards)
        for (const BingoSquare& square : card.Squares)
            cards += fmt::format("{}{} ", square.GetValue(), square.GetBonus() ? "*" : "");
    EXPECT_EQ(cards,
              "6 1 2 12 13 16 30 22* 18 29 35 41 0 44 39 49 46 56 53 52 69 63 70 75 68 "
              "13 4 12 10* 1* 30* 22 18 26 25 37 45 0 35 33 52 59 60 53 54 68 74 72 73 67 ");

    std::vector<std::int64_t> opponentFrames;
    while (match->CanPlayOn()) {
        match.Step();
        opponentFrames.resize(match->BingoGameStatsHandler.BingoCounter.BingoOrder(), match->Frame);
    }
    std::string balls;  // 0 is a mystery ball
    for (const BingoBall& ball : match->Balls)
        balls += fmt::format("{} ", ball.Value);
    EXPECT_EQ(balls,
              "1 19 35 75 58 32 31 3 16 26 39 68 44 59 67 0 64 57 70 73 7 0 14 24 12 30 40 27 49 38 41 54 8 "
              "28 0 23 51 50 20 48 36 62 15 0 43 18 72 0 4 52 74 45 33 0 6 ");
    EXPECT_THAT(opponentFrames, testing::ElementsAre(1590, 1784, 1829, 1936, 2008, 2266, 2312, 2381, 2656,
                                                     2679, 3103, 3154, 3257));
    EXPECT_EQ(match->GameRandom.ToString(), "1022292965:187112113");
    EXPECT_EQ(match->PlayerRandom.ToString(), "622564823:701445995");
    EXPECT_EQ(match->OpponentRandom.ToString(), "101646950:1651739567");
}

// Shows the effect of changes to the rules, even to the order of two draws.
TEST_P(Match, RepeatsToTheLastDraw) {
    const auto& [name, cards, requirement] = GetParam();
    TestMatchOptions options{.Seed = cards, .Cards = cards, .Tuning = RichTuning()};
    options.Tuning.Requirements = {requirement};
    TestMatch match({.Seed = 99, .Cards = 4, .Tuning = RichTuning()});
    for (Player player(match); match->Frame < 1000; player.Play())
        match.Step();  // another match, broken off, must leave no trace
    Transcript transcript(match);
    match.SetUp(options);
    PlayToTheEnd(match);
    transcript.AddOutcome();
    transcript.ExpectStored("src/match/transcripts", name);
}
INSTANTIATE_TEST_SUITE_P(
    , Match,
    testing::Values(StoredMatch{"won-on-one-card", 1, {BnRequirementType::Bingo, "", 2}},
                    StoredMatch{"all-balls-on-two-cards", 2, {BnRequirementType::DoubleBingo, "", 99}},
                    StoredMatch{"no-bingos-left-on-four-cards", 4, {BnRequirementType::GetBingos, "", 1}}),
    [](const auto& info) { return "On" + std::to_string(info.param.Cards) + "Cards"; });

}  // namespace bingo
