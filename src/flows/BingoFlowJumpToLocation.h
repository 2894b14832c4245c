#pragma once
#include "flows/JumpToManager.h"

namespace bingo {

// Follows one link, whether or not its place is unlocked. One that makes no sense does nothing.
struct BingoFlowJumpToLocation {
    JumpToManager::JumpToLink JumpTo;

    Routine<> Do() const;
    static bool Knows(std::string_view location);
};

}  // namespace bingo
