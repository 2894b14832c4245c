#include "match/BingoGame.h"

#include <cmath>

#include "foundation/Guard.h"

namespace bingo {

BingoGame::BingoGame(const MatchServices& services) : Services(services) {
    for (int id = 0; id < std::ssize(_cards); ++id)
        _cards[id].Id = id;
}

void BingoGame::Init(IMatchView& view) {
    View = &view;
    for (BingoCard& card : _cards)
        card.Display = &view.Card(card.Id);
}

// The order of these steps is part of the rules.
void BingoGame::Tick() {
    ++Frame;
    ExecuteTimedActions();
    BallHopper.Tick(TimeStep);
    BlockerManager.Tick();
    PowerPlayMeter.Tick(TimeStep);
    Guard([&] { BehaviourManager.Tick(); });
    OpponentActionManager.Tick();
    BingoGameInput.Step();  // taps from now on belong to the next tick
}

bool BingoGame::CanPlayOn() const {
    return BingoGameStatsHandler.BingoCounter.HasRemaining() && !ObjectivesManager.IsCompletedAllMaximum() &&
           BallHopper.HasBalls();
}

void BingoGame::PullBall() {
    if (HopperPaused) {
        BallHopper.TimeAfterBall = BallHopper.TimeBetweenBalls;  // due again with the next tick
        return;
    }
    const std::optional<BingoBall> pulled = BallHopper.PullBall();
    if (!pulled)
        return;

    const BingoBall& ball = Balls.emplace_back(*pulled);
    const bool hasNumber = ball.Type != BallType::Bonus;
    if (hasNumber)
        for (BingoCard& card : Cards)
            card.SetBallValueCalled(ball.Value);

    if (ball.Type == BallType::Added)
        View->PlaySfx(AudioDefs::ADD_BALL_SUCCESS);
    if (ball.Type == BallType::Bonus)
        View->PlayVoice(AudioDefs::MYSTERY_BALL_VO);
    BallStack.Insert(ball);
    BallStack.MoveBalls();
    OpponentActionManager.PrepareActionsOnBall(hasNumber);
}

void BingoGame::GameplayEnd() {
    BingoCounter& counter = BingoGameStatsHandler.BingoCounter;
    // Leaves no bingos, so that CanPlayOn turns false.
    counter.SetLimit(counter.BingoOrder());
    BonusBingosHandler.IsEnabled = false;
}

void BingoGame::TapSquare(BingoSquare& square) {
    BingoCard& card = *square.Card;
    switch (card.SelectionType) {
        case BingoCardSelection::Square:
            if (IsDaubing && !square.HasStatesAny(BingoSquareState::DaubedFree | BingoSquareState::HasBingo))
                DaubingTool.Daub(square, false);
            return BingoGameInput.SelectSquare(card.Id, square.CardSquareIndex);
        case BingoCardSelection::Row:
            if (card.SelectionRows[square.GetRow()])
                BingoGameInput.SelectRow(card.Id, square.GetRow());
            return;
        case BingoCardSelection::Column:
            if (card.SelectionColumns[square.GetColumn()])
                BingoGameInput.SelectColumn(card.Id, square.GetColumn());
            return;
        case BingoCardSelection::Card:
            return BingoGameInput.SelectCard(card.Id);
    }
}

void BingoGame::TapBall(int pull) {
    BingoBall& ball = GetBall(pull);
    if (!std::exchange(ball.CanTap, false))
        return;
    if (ball.Type == BallType::Bonus)
        RoomBonusManager.ActivateMysteryBall(ball);
    else
        DaubingTool.AutoDaub(ball.Value);
}

void BingoGame::Schedule(std::function<void()> action, double seconds) {
    constexpr double Inexact = 1e-6;  // against rounding errors: 1.1F seconds are 33 steps, not 34
    const double steps = std::ceil(seconds * Clock::StepsPerSecond - Inexact);
    _timedActions.Enqueue(std::move(action), static_cast<double>(Services.Time.Steps()) + steps);
}

void BingoGame::ExecuteTimedActions() {
    _timedActions.Execute(static_cast<double>(Services.Time.Steps()));
}

BnMatchReportDto BingoGame::GetReport() const {
    BnMatchReportDto report;
    report.Score = BingoGameStatsHandler.ScoreTotal();
    report.StarStart = BingoGameStatsHandler.GetStarEarnedPrevious();
    report.StarEarned = BingoGameStatsHandler.GetStarEarnedCurrent();
    const bool isMet = ObjectivesManager.IsCompletedAllMinimum();
    for (const BnRequirementDto& requirement : Tuning->Requirements)
        report.Requirements.push_back({requirement.Type, requirement.Quantity, isMet});
    return report;
}

}  // namespace bingo
