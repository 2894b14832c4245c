#pragma once
#include "behaviour/BehaviourTree.h"

namespace bingo {

// Trees that run in the background, each ticked until it stops returning STATE_RUNNING. Nodes may call
// anything here but Tick.
class BehaviourManager {
  public:
    void Add(std::unique_ptr<BehaviourTree> tree) { _pending.push_back(std::move(tree)); }
    bool HasPending() const { return !_pending.empty(); }

    // Ticks all trees. Pending ones join for the next tick. A tree that throws is removed and ends the tick.
    void Tick();

    void Remove(const BehaviourTree& tree);
    void Reset();

  private:
    std::vector<std::shared_ptr<BehaviourTree>> _trees;  // null where a tree has just ended or been removed
    std::vector<std::shared_ptr<BehaviourTree>> _pending;
};

}  // namespace bingo
