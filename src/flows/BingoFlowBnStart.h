#pragma once
#include "foundation/Routine.h"
#include "online/request/ApplicationCode.h"

namespace bingo {

// Runs after each login: fetches new static data and everything that the player has, and hands them to the
// features. On failure the player sees an error and can only quit.
struct BingoFlowBnStart {
    Routine<> Do();
    static bool HasStarted();  // whether the features have the data of the current player

    bool IsSuccess = false;
    ApplicationCode Error = ApplicationCode::None;
};

}  // namespace bingo
