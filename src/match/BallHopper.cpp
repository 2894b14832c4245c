#include "match/BallHopper.h"

#include "match/BingoGame.h"

namespace bingo {

void BallHopper::InitGameplay(int ballBonusThreshold, double timeBetweenBalls) {
    _balls.Init();
    _pulledBallValues.reset();
    _addedBallValues.reset();
    _ballBonusThreshold = {.Value = ballBonusThreshold};
    _presetBallQueue.clear();
    TimeBetweenBalls = TimeBetweenBallsMatch = timeBetweenBalls;
    TimeAfterBall = 0;
    BallSequence = BallSequenceAll = DoubleMysteryBallChance = 0;
}

void BallHopper::Tick(double seconds) {
    TimeAfterBall += seconds;
    if (TimeAfterBall > TimeBetweenBalls)
        _game.PullBall();
}

std::optional<BingoBall> BallHopper::PullBall() {
    if (!HasBalls())
        return std::nullopt;

    std::optional<BingoBall> ball = PullPresetBall();
    if (!ball && _ballBonusThreshold.IsMet())
        ball = PullMysteryBall();
    if (!ball)
        ball = PullAnyNumber();
    ball->Pull = ++BallSequenceAll;
    TimeAfterBall = 0;
    return ball;
}

// Takes the next queued ball. Returns nullopt if there is none, or if its number is invalid or was called.
std::optional<BingoBall> BallHopper::PullPresetBall() {
    if (_presetBallQueue.empty())
        return std::nullopt;
    const BallRequest request = _presetBallQueue.front();
    _presetBallQueue.pop_front();
    if (request.Bonus != RoomBonus::NONE)
        return MakeMysteryBall(request.Bonus, request.Quantity);
    if (request.Value < 1)
        return PullAnyNumber();
    if (IsBall(request.Value) && !IsBallCalled(request.Value))
        return PullNumber(request.Value);
    // Part of the rules: even a number that can't come brings the next mystery ball closer.
    ++_ballBonusThreshold.Current;
    return std::nullopt;
}

std::optional<BingoBall> BallHopper::PullMysteryBall() {
    const auto roll = _game.RoomBonusManager.TryMysteryBall(_game.GameRandom, false);
    if (!roll)
        return std::nullopt;

    _ballBonusThreshold.Current = 0;
    if (_game.GameRandom.Range(1, 101) < DoubleMysteryBallChance)
        if (const auto next = _game.RoomBonusManager.TryMysteryBall(_game.GameRandom, true))
            EnqueuePresetBallBonus(next->Bonus, next->Quantity);
    return MakeMysteryBall(roll->Bonus, roll->Quantity);
}

BingoBall BallHopper::PullAnyNumber() {
    return PullNumber(_balls.GetValueAt(_game.GameRandom.Range(0, _balls.GetBallCount())));
}

// Audio suffix of each number, from "b1" to "o75".
static constexpr auto VoiceOfBall = [] {
    std::array<std::array<char, 4>, BingoDefines::BallNumber + 1> voices{};
    for (int value = 1; value <= BingoDefines::BallNumber; ++value) {
        char* letter = voices[value].data();
        *letter++ = "bingo"[GetColumnOfBall(value)];
        if (value > 9)
            *letter++ = static_cast<char>('0' + value / 10);
        *letter = static_cast<char>('0' + value % 10);
    }
    return voices;
}();

BingoBall BallHopper::PullNumber(int ballValue) {
    _balls.RemoveValue(ballValue);
    _pulledBallValues.set(ballValue);
    ++_ballBonusThreshold.Current;
    _game.Services.Bus.Send(OnBallPulled{.BallSequence = BallSequence + 1, .BallValue = ballValue});
    _game.SendRequirement(BnRequirementType::BallsCalled, 1);
    _game.View->PlayVoice(VoiceOfBall[ballValue].data());
    ++BallSequence;

    const bool isAdded = IsBallAdded(ballValue);
    return {.Type = isAdded ? BallType::Added : BallType::Standard, .Value = ballValue, .CanTap = isAdded};
}

BingoBall BallHopper::MakeMysteryBall(int bonus, int quantity) {
    return {.Type = BallType::Bonus, .Bonus = bonus, .Quantity = quantity, .CanTap = true};
}

bool BallHopper::TryAddBallValue(int ballValue, int count) {
    if (!IsBall(ballValue) || IsBallCalled(ballValue))
        return false;
    for (int i = 0; i < count; ++i)
        _balls.AddValue(ballValue);
    _addedBallValues.set(ballValue);
    return true;
}

void BallHopper::EnqueuePresetBallBonus(int bonus, int quantity) {
    if (bonus != RoomBonus::NONE)
        _presetBallQueue.push_back({.Bonus = bonus, .Quantity = quantity});
}

}  // namespace bingo
