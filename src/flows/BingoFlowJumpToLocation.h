#pragma once
#include "flows/JumpToManager.h"

namespace bingo {

// Follows one link, without checking whether the feature is unlocked. An invalid link, or one to a locked
// room, does nothing.
struct BingoFlowJumpToLocation {
    JumpToManager::JumpToLink JumpTo;

    Routine<> Do() const;
    static bool Knows(std::string_view location);
};

}  // namespace bingo
