#pragma once
#include "flows/JumpToManager.h"

namespace bingo {

// Follows one link. An invalid link, or one to a locked room, does nothing, but the wheel opens even if it is
// locked.
struct BingoFlowJumpToLocation {
    JumpToManager::JumpToLink JumpTo;

    Routine<> Do() const;
    static bool Knows(std::string_view location);
};

}  // namespace bingo
