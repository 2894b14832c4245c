#pragma once
#include <string_view>

namespace bingo {

// Sent when the player does something that a tutorial may wait for. Behaviour trees identify it by Name.
struct OnTutorialEvent {
    std::string_view Name;
};

}  // namespace bingo
