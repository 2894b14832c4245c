#pragma once
#include "foundation/Values.h"

namespace bingo {

// A tree to run, and a tree whose blackboard is laid over its own.
struct BnBehaviourDto {
    std::int64_t id = 0;
    std::optional<std::int64_t> tree_bnBehaviourTree_id;
    std::optional<std::int64_t> blackboard_bnBehaviourTree_id;
    Text name;
};

// The file of a tree.
struct BnBehaviourTreeDto {
    std::int64_t id = 0;
    Text name;
};

}  // namespace bingo
