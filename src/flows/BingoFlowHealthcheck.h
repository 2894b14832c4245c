#pragma once
#include "foundation/Routine.h"
#include "online/request/ApplicationCode.h"

namespace bingo {

// Asks the services whether they are up, and takes over the settings that they send along. Every answer is a
// success, also the one that wants a newer game: the player is told of that, and can only quit.
struct BingoFlowHealthcheck {
    Routine<> Do();

    bool IsSuccess = false;
    ApplicationCode Error = ApplicationCode::None;
};

}  // namespace bingo
