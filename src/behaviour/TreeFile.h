#pragma once
#include "behaviour/TreeGraph.h"

namespace bingo {

// The binary form of trees, which the game runs. Reading throws with the place when the bytes are no tree.
TreeGraph ReadTreeFile(std::string_view bytes);
std::string WriteTreeFile(const TreeGraph& graph);

}  // namespace bingo
