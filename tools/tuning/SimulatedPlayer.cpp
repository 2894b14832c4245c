#include "tools/tuning/SimulatedPlayer.h"

#include "match/ExtraDaubs.h"

namespace bingo {

const PlayerSkill PlayerSkill::Newcomer{
    .NoticePercent = 85, .Daub = {1, 3}, .LateDaub = {4, 12}, .Call = {1, 3}};
const PlayerSkill PlayerSkill::Attentive{
    .NoticePercent = 97, .Daub = {0.6, 1.6}, .LateDaub = {2, 6}, .Call = {0.5, 1.5}};

PlayedMatch SimulatedPlayer::Play(std::shared_ptr<const BnMatchMetaDto> meta,
                                  std::shared_ptr<const BnMatchTuningDto> tuning) {
    _game.InitGameplay(std::move(meta), std::move(tuning));
    return PlayOn();
}

PlayedMatch SimulatedPlayer::PlayOn() {
    _taps.Clear();
    _isCalling.fill(false);
    _busyUntil = 0;
    _game.BallHopper.TimeAfterBall = _game.BallHopper.TimeBetweenBalls;
    _game.IsDaubing = true;
    for (std::size_t ballsSeen = 0; _game.CanPlayOn();) {
        _time.AdvanceStep();
        _game.Tick();
        for (; ballsSeen < _game.Balls.size(); ++ballsSeen)
            SeeBall(_game.Balls[ballsSeen]);
        SeeBingos();
        if (FiresPowerPlays)
            SeePowerPlays();
        _taps.Execute(_time.FixedTime());
    }
    _game.IsDaubing = false;

    PlayedMatch match{.IsWon = _game.ObjectivesManager.IsCompletedAllMinimum(),
                      .Seconds = static_cast<double>(_game.Frame) * BingoGame::TimeStep,
                      .Balls = _game.BallHopper.BallSequenceAll,
                      .ScoreInPlay = _game.BingoGameStatsHandler.ScoreTotal()};
    if (match.IsWon)
        TakeExtraDaubs();
    match.Score = _game.BingoGameStatsHandler.ScoreTotal();
    match.Stars = _game.BingoGameStatsHandler.GetStarEarnedCurrent();
    return match;
}

void SimulatedPlayer::SeeBall(const BingoBall& ball) {
    if (ball.Type == BallType::Bonus)
        return _taps.Enqueue([this, pull = ball.Pull] { _game.TapBall(pull); }, TapNext());

    for (BingoCard& card : _game.Cards) {
        BingoSquare* const square = card.GetSquareByValue(ball.Value);
        if (!square)
            continue;
        const bool isNoticed = _random.Range(100) < _skill.NoticePercent;
        _taps.Enqueue([this, square] { Daub(*square); },
                      isNoticed ? TapNext() : _time.FixedTime() + Draw(_skill.LateDaub));
    }
}

void SimulatedPlayer::Daub(BingoSquare& square) {
    if (square.HasStatesAny(BingoSquareState::CombinedDaubed) ||
        !square.HasStatesAny(BingoSquareState::HasCalledBall))  // mud may have changed the number
        return;
    if (square.HasStatesAny(BingoSquareState::BlockedDaubable))  // the blocker may take more than this tap
        _taps.Enqueue([this, &square] { Daub(square); }, TapNext());
    _game.TapSquare(square);
}

// Returns when the next tap is done. Taps follow one another, so balls can come too fast.
double SimulatedPlayer::TapNext() {
    return _busyUntil = std::max(_busyUntil, _time.FixedTime()) + Draw(_skill.Daub);
}

void SimulatedPlayer::SeeBingos() {
    for (BingoCard& card : _game.Cards) {
        if (!card.HasUncalledBingo() || std::exchange(_isCalling[card.Id], true))
            continue;
        const auto call = [this, &card] {
            _isCalling[card.Id] = false;
            _game.CallBingo(card);
        };
        _taps.Enqueue(call, _time.FixedTime() + Draw(_skill.Call));
    }
}

void SimulatedPlayer::SeePowerPlays() {
    const std::vector<PowerPlayMeterIcon>& icons = _game.PowerPlayMeter.Icons();
    const int index = _random.Range(static_cast<int>(icons.size()));
    if (icons[index].State == PowerPlayState::ENABLED)
        _game.PowerPlayMeter.SelectIcon(index);
    if (icons[index].State != PowerPlayState::ACTIVATED)
        return;
    for (BingoCard& card : _game.Cards)
        for (BingoSquare& square : card.Squares)
            if (square.HasStatesAny(BingoSquareState::HasSelection))
                return _game.TapSquare(square);
}

double SimulatedPlayer::Draw(PlayerSkill::Seconds seconds) {
    return seconds.From + (seconds.To - seconds.From) * _random.Range(1000) * 0.001;
}

void SimulatedPlayer::TakeExtraDaubs() {
    ExtraDaubs daubs(_game);
    while (daubs.HasNext() || _game.HasTimedActions()) {
        if (daubs.HasNext())
            daubs.RollNext();
        _time.AdvanceStep();
        _game.ExecuteTimedActions();
        _game.BlockerManager.Tick();
        _game.BingoGameInput.Step();
    }
}

}  // namespace bingo
