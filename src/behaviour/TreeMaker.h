#pragma once
#include <functional>

#include "behaviour/BehaviourTree.h"
#include "behaviour/BehaviourTreeGraph.h"

namespace bingo {

// Hears of each thing that a tree got wrong and that goes on with a default.
using MistakeHandler = std::function<void(const std::string& mistake)>;

// Brings a description to life; its keys are still to be registered. Throws when it can't.
BehaviourTree MakeTree(const BehaviourTreeGraph& graph, const MistakeHandler& onMistake);

// Lists all members that the nodes have, with the defaults of those that were not given.
void CompleteMembers(BehaviourTreeGraph& graph);

}  // namespace bingo
