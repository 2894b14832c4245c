#pragma once
#include <string>

namespace bingo {

// Returns "1st", "1er" or "1.º", in the player's language.
std::string FormatPlacement(int placement);

}  // namespace bingo
