#pragma once
#include <cstdint>

#include "foundation/Routine.h"

namespace bingo {

// Back in the garden, where the player finds the popup of the room that comes next.
struct BingoFlowHome {
    Routine<> Do();
};

class PopupPreGameplay;

namespace BingoPopup {

// The popup before a match, from which it begins. Without a room it is the one that the player chose after
// the last match, else the same again.
PopupPreGameplay& ShowPreGameplay(std::int64_t roomId = -1);

}  // namespace BingoPopup

}  // namespace bingo
