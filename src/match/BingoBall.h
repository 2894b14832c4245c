#pragma once
#include "match/IMatchView.h"

namespace bingo {

enum class BallType { Standard, Bonus, Added };

// A ball that has been pulled.
struct BingoBall {
    int Pull = 0;  // its place among all pulled balls, from 1
    BallType Type = BallType::Standard;
    int Value = 0;        // 0 for a mystery ball
    int Bonus = 0;        // inside a mystery ball: a RoomBonus
    int Quantity = 0;     // of the bonus
    bool CanTap = false;  // until tapped: mystery balls always, added balls only while newest

    operator MatchPlace() const { return {MatchPlace::Ball, 0, Pull}; }
};

}  // namespace bingo
