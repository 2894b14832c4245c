#include "match/BallStack.h"

#include <algorithm>

#include "match/BingoGame.h"

namespace bingo {

void BallStack::Insert(const BingoBall& ball) {
    _pulls.insert(_pulls.begin(), ball.Pull);
    _game.View->InsertBall(ball);
}

void BallStack::MoveBalls() {
    for (int place = static_cast<int>(_pulls.size()) - 1; place >= 0; --place) {
        BingoBall& ball = _game.GetBall(_pulls[place]);
        if (ball.Type == BallType::Added && place == 1)
            ball.CanTap = false;  // added balls can be tapped only while newest
        if (place < Positions) {
            _game.View->MoveBall(ball, place);
            continue;
        }
        _pulls.pop_back();
        _game.View->KickBall(ball);
    }
}

void BallStack::Remove(const BingoBall& ball) {
    std::erase(_pulls, ball.Pull);
}

}  // namespace bingo
