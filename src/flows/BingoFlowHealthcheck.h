#pragma once
#include "foundation/Routine.h"
#include "online/request/ApplicationCode.h"

namespace bingo {

// Checks that the services are up, and adopts the settings that they send. Any response is a success, even if
// it demands a newer game: the player then sees an error and can only quit.
struct BingoFlowHealthcheck {
    Routine<> Do();

    bool IsSuccess = false;
    ApplicationCode Error = ApplicationCode::None;
};

}  // namespace bingo
