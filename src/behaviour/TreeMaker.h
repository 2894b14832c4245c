#pragma once
#include <functional>

#include "behaviour/BehaviourTree.h"
#include "behaviour/TreeGraph.h"

namespace bingo {

// Hears of each thing that a tree got wrong and that goes on with a default.
using MistakeHandler = std::function<void(const std::string& mistake)>;

// Brings a description to life, ready to be ticked or cloned. Throws when it can't.
BehaviourTree MakeTree(const TreeGraph& graph, const MistakeHandler& onMistake);

// Only what the description says of the blackboard, without the keys of the nodes.
Blackboard MakeBlackboard(const TreeGraph& graph, const MistakeHandler& onMistake);

// Lists all members that the nodes have, with the defaults of those that were not given.
void CompleteMembers(TreeGraph& graph);

}  // namespace bingo
