#pragma once
#include "behaviour/TreeGraph.h"

namespace bingo {

// Trees as people write them, in JSON. Throws with the place when a text is none.
TreeGraph ReadTreeJson(std::string_view json);
std::string WriteTreeJson(const TreeGraph& graph);

// From JSON to the binary form. Throws with all mistakes, a line each: what compiles, runs.
std::string CompileTree(std::string_view json);

// From the binary form to JSON.
std::string DumpTree(std::string_view bytes);

}  // namespace bingo
