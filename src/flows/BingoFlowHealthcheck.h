#pragma once
#include "foundation/Routine.h"
#include "online/request/ApplicationCode.h"

namespace bingo {

// Checks that the services are up, and adopts the settings that they send. Succeeds even if they demand a
// newer game: the player then sees an error and can only quit.
struct BingoFlowHealthcheck {
    Routine<> Do();

    bool IsSuccess = false;
    ApplicationCode Error = ApplicationCode::None;
};

}  // namespace bingo
