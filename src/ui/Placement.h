#pragma once
#include <string>

namespace bingo {

// "1st", "1er", "1.º": in the player's language.
std::string TellPlacement(int placement);

}  // namespace bingo
