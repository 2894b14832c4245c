#pragma once
#include "foundation/Routine.h"

namespace bingo {

// For developers: opens GiftMailboxScreen with the player's real gifts, once the map is idle.
Routine<> OpenGiftScreenOnMap();

}  // namespace bingo
