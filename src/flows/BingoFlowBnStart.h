#pragma once
#include "foundation/Routine.h"
#include "online/request/ApplicationCode.h"

namespace bingo {

// After each login: fetches the tables and all that the player has, and hands them to the features. When that
// fails, the player is told, and can only quit.
struct BingoFlowBnStart {
    Routine<> Do();
    static bool HasStarted();  // the features have what belongs to the player who logged in last

    bool IsSuccess = false;
    ApplicationCode Error = ApplicationCode::None;
};

}  // namespace bingo
