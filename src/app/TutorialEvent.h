#pragma once
#include <string_view>

namespace bingo {

// On the event bus: the player has done something that a tutorial may wait for, by the name that its tree
// knows.
struct OnTutorialEvent {
    std::string_view Name;
};

}  // namespace bingo
