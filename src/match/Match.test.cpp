#include "match/ExtraDaubs.h"
#include "match/TranscriptTest.h"

namespace bingo {
namespace {

// Attentive, but slow, and now and then mistaken.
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

BnMatchTuningDto RichTuning() {
    BnMatchTuningDto tuning = PlainTuning();
    tuning.HopperSpeed = 2;
    tuning.DaubPattern = {12};
    tuning.BlockerPattern = {0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 12};
    tuning.BonusBall = {
        {80, RoomBonus::NONE, 0}, {10, RoomBonus::DAUB_DOUBLE, 0}, {10, RoomBonus::SCORE, 50}};
    tuning.BonusCard = {{90, RoomBonus::NONE, 0}, {5, RoomBonus::GIFT, 1}, {5, RoomBonus::HEAT, 3}};
    tuning.ScoreBingoPositions = {3, 2, 1.5};
    tuning.PlayerNumber = 30;
    tuning.StarThresholds = {300, 800, 1500};
    tuning.BnBonusBingos = {{.Id = 1, .Quantity = 99}};
    tuning.PassRate = 60;
    for (int ball = 0; ball < tuning.BallNumber; ++ball) {
        tuning.DistributionBingo[ball] = std::max(0, ball - 15);
        tuning.DistributionObjective[ball] = std::max(0, 60 - std::abs(ball - 45) * 3);
    }
    return tuning;
}

void RunTimedActions(TestMatch& match, int steps = std::numeric_limits<int>::max()) {
    for (; steps > 0 && match->HasTimedActions(); --steps) {
        match.Time.AdvanceStep();
        match->ExecuteTimedActions();
        match->BlockerManager.Tick();
        match->BingoGameInput.Step();
    }
}

// As the game does it, to the last effect.
void PlayToTheEnd(TestMatch& match) {
    Player player(match);
    do {
        match.Step();
        player.Play();
        if (!match->BingoGameStatsHandler.BingoCounter.HasRemaining() && match->BallHopper.HasBalls() &&
            !match->ObjectivesManager.IsCompletedAllMinimum() && match->BonusBingos.TakeOffer()) {
            match->BonusBingos.ApplyBonusBingos();
            match->OpponentActionManager.ClearActions();
            match.Begin();
        }
    } while (match->CanPlayOn());
    if (!match->BallHopper.HasBalls())
        match.PlayFor(match->BallHopper.TimeBetweenBalls);
    match->IsDaubing = false;
    RunTimedActions(match);

    if (!match->ObjectivesManager.IsCompletedAllMinimum())
        return;
    for (ExtraDaubs daubs(*match); daubs.HasNext(); RunTimedActions(match, 3))
        daubs.RollNext();
    RunTimedActions(match);
}

struct StoredMatch {
    const char* Name;
    int Cards;
    BnRequirementDto Requirement;
};
class Match : public testing::TestWithParam<StoredMatch> {};

}  // namespace

// Whoever changes the rules, or only the order of two draws, sees here what became of the matches.
TEST_P(Match, RepeatsToTheLastDraw) {
    const auto& [name, cards, requirement] = GetParam();
    TestMatchOptions options{.Seed = cards, .Cards = cards, .Tuning = RichTuning()};
    options.Tuning.Requirements = {requirement};
    TestMatch match;
    Transcript transcript(match);
    match.SetUp(options);
    PlayToTheEnd(match);
    transcript.Text +=
        fmt::format("\n{}\n{} {} {}\n", ToJson(match->GetReport()), match->GameRandom.ToString(),
                    match->PlayerRandom.ToString(), match->OpponentRandom.ToString());

    transcript.ExpectStored("src/match/transcripts", name);
}
INSTANTIATE_TEST_SUITE_P(
    , Match,
    testing::Values(StoredMatch{"won-on-one-card", 1, {BnRequirementType::Bingo, "", 2}},
                    StoredMatch{"all-balls-on-two-cards", 2, {BnRequirementType::DoubleBingo, "", 99}},
                    StoredMatch{"no-bingos-left-on-four-cards", 4, {BnRequirementType::GetBingos, "", 1}}),
    [](const auto& info) { return "On" + std::to_string(info.param.Cards) + "Cards"; });

}  // namespace bingo
