#pragma once
#include "match/IMatchView.h"

namespace bingo {

enum class BallType { Standard, Bonus, Added };

// A ball that was pulled.
struct BingoBall {
    int Pull = 0;  // its number among all balls of the match, from 1
    BallType Type = BallType::Standard;
    int Value = 0;        // 0 for a mystery ball, which has instead:
    int Bonus = 0;        // a RoomBonus
    int Quantity = 0;     // of it
    bool CanTap = false;  // mystery balls, and balls that a player added, once

    operator MatchPlace() const { return {MatchPlace::Ball, 0, Pull}; }
};

}  // namespace bingo
