#pragma once
#include "foundation/Routine.h"

namespace bingo {

// For developers: GiftMailboxScreen over the game's own controller, once the map has come to rest.
Routine<> OpenGiftScreenOnMap();

}  // namespace bingo
