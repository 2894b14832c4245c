#pragma once
#include <cstdint>

#include "app/AudioDefs.h"
#include "match/IMatchView.h"

namespace bingo {

// The kinds of bonuses, on squares and in mystery balls.
struct RoomBonus {
    static constexpr int NONE = 0, SCORE = 1, SPINS = 4, DAUB_SINGLE = 6, DAUB_DOUBLE = 7, HEAT = 8,
                         TREATS = 10, BINGO = 11, BOMB = 12, DIAMONDS = 13, ROCKET = 14, DIAMOND_BAG = 15,
                         BEHAVIOUR = 1024, GIFT = 2048;
};

// How a kind of bonus is shown and counted. Its effects are in RoomBonusManager.cpp.
struct RoomBonusKind {
    int Bonus = RoomBonus::NONE;
    const char* Sprite = "";

    // When collected from a square
    const char* Sound = AudioDefs::SQUARE_BONUS_COLLECT_GOLD;
    const char* Effect = "IMG_rewards_points";
    MatchPlace::Kind FliesTo = MatchPlace::Origin;  // Origin: doesn't fly
    bool HasKicker = false;
    const char* Requirement = nullptr;
    std::int64_t ItemDefId = 0;    // added to the inventory
    std::int64_t BehaviourId = 0;  // the tree that it starts, unless the bonus names another

    // When it comes out of a mystery ball
    const char* BallRequirement = nullptr;
    const char* BallVoice = nullptr;
};
const RoomBonusKind& GetRoomBonusKind(int bonus);  // for unknown numbers, the defaults above

}  // namespace bingo
