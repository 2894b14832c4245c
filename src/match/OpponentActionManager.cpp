#include "match/OpponentActionManager.h"

#include <algorithm>
#include <cmath>

#include "match/BingoGame.h"

namespace bingo {

int OpponentActionManager::InitGameplay(const BnMatchTuningDto& tuning) {
    _actionQueue.Clear();
    _ballSequenceTime = _timeActionDelay = 0;
    _callTimeDelay = _game.Services.Config.QueryAsJson("Tuning_Opponent_CallDelay", 0.4);
    _callTimeSpread = _game.Services.Config.QueryAsJson("Tuning_Opponent_CallSpread", 1.2);

    const std::size_t ballNumber = tuning.BallNumber;
    _distributionBingo.Set(std::span(tuning.DistributionBingo).first(ballNumber));
    _distributionObjective.Set(std::span(tuning.DistributionObjective).first(ballNumber));
    _calls.assign(ballNumber, 0);

    // Both tell of many more players than those in the room.
    const int players = _distributionObjective.Sum();
    const double scale = players > 0 ? static_cast<double>(tuning.PlayerNumber) / players : 0;
    DrawCalls(ToInt(_distributionBingo.Sum() * scale));

    // The room ends when the share of its players that is to pass has had the time for it.
    const double lastBall = _distributionObjective.GetDomainAt(players * (tuning.PassRate * 0.01));
    return std::max(1, ToInt(std::ceil(_distributionBingo.GetRangeAt(lastBall) * scale)));
}

void OpponentActionManager::DrawCalls(int callNumber) {
    for (int i = 0; i < callNumber; ++i) {
        const int call = _game.GameRandom.Range(0, _distributionBingo.Sum()) + 1;
        ++_calls[std::lrint(_distributionBingo.GetDomainAt(call))];  // halves go to the even ball
    }
}

void OpponentActionManager::PrepareActionsOnBall(bool isCallable) {
    const BallHopper& hopper = _game.BallHopper;
    _ballSequenceTime = (hopper.BallSequenceAll - 1) * hopper.TimeBetweenBalls;
    if (!isCallable || hopper.BallSequence > std::ssize(_calls))
        return;
    for (int i = 0; i < _calls[hopper.BallSequence - 1] && _actionQueue.Count() < _actionQueue.Capacity();
         ++i) {
        const double delay = _callTimeDelay + _game.OpponentRandom.Range(0, 1000) * 0.001 * _callTimeSpread;
        _actionQueue.Add(&_game.OpponentsManager.GetSocialUserForAction(), _ballSequenceTime + delay);
    }
}

void OpponentActionManager::Tick() {
    const double now = _ballSequenceTime + _game.BallHopper.TimeAfterBall;
    while (_actionQueue.Count() > 0 && now >= _actionQueue.TryPeek()->Priority + _timeActionDelay)
        _game.BingoGameCallHandler.OnBingoCallOpponent(*_actionQueue.TryExtractMin()->Value);
}

}  // namespace bingo
