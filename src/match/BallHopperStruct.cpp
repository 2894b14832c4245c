#include "match/BallHopperStruct.h"

#include "match/BingoDefines.h"

namespace bingo {

void BallHopperStruct::Init() {
    _balls.clear();
    _ballAt.clear();
    for (int value = 1; value <= BingoDefines::BallNumber; ++value)
        AddValue(value);
}

void BallHopperStruct::AddValue(int ballValue) {
    _ballAt.push_back(static_cast<int>(_balls.size()));
    _balls.push_back({ballValue, GetBallCount() - 1});
}

void BallHopperStruct::RemoveValue(int ballValue) {
    for (int ball = BingoDefines::BallNumber; ball < std::ssize(_balls); ++ball)
        if (_balls[ball].Value == ballValue)
            RemoveBall(ball);
    RemoveBall(ballValue - 1);
}

// Fills the gap with the last ball.
void BallHopperStruct::RemoveBall(int ball) {
    const int last = _ballAt.back();
    _ballAt[_balls[ball].Position] = last;
    _balls[last].Position = _balls[ball].Position;
    _ballAt.pop_back();
}

}  // namespace bingo
