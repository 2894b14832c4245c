#pragma once
#include "foundation/Routine.h"

namespace bingo {

// Back in the garden, where the player finds the popup of the room that comes next.
struct BingoFlowHome {
    Routine<> Do();
};

// The popup before a match, from which it begins. The room is the one that the player chose after the last
// match, else the same again.
void ShowPreGameplay();

}  // namespace bingo
