#include "match/OpponentActionManager.h"

#include "match/BingoGame.h"

namespace bingo {

void OpponentActionManager::Init(IActionCreator& actionCreator) {
    _actionCreator = &actionCreator;
    _actionList.reserve(32);
    _actionQueue.Clear();
    _ballSequenceTime = _timeActionDelay = 0;
    _callTimeDelay = _game.Services.Config.QueryAsJson("Tuning_Opponent_CallDelay", 0.4);
    _callTimeSpread = _game.Services.Config.QueryAsJson("Tuning_Opponent_CallSpread", 1.2);
}

void OpponentActionManager::PrepareActionsOnBall(bool isCallable) {
    const BallHopper& hopper = _game.BallHopper;
    _ballSequenceTime = (hopper.BallSequenceAll - 1) * hopper.TimeBetweenBalls;
    if (!isCallable)
        return;

    _actionList.clear();
    _actionCreator->CreateActions(hopper.BallSequence, _actionList);
    for (const ISocialUser* const opponent : _actionList) {
        const double delay = _callTimeDelay + _game.OpponentRandom.Range(0, 1000) * 0.001 * _callTimeSpread;
        if (_actionQueue.Count() == _actionQueue.Capacity())
            return;  // only after the draw, which is part of the rules
        _actionQueue.Add(opponent, _ballSequenceTime + delay);
    }
}

void OpponentActionManager::Tick() {
    const double now = _ballSequenceTime + _game.BallHopper.TimeAfterBall;
    while (HasPending() && now >= _actionQueue.TryPeek()->Priority + _timeActionDelay)
        _game.BingoGameCallHandler.OnBingoCallOpponent(*_actionQueue.TryExtractMin()->Value);
}

}  // namespace bingo
