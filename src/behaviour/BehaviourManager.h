#pragma once
#include "behaviour/BehaviourTree.h"

namespace bingo {

// Runs trees that nobody waits for, each until it no longer returns STATE_RUNNING. Their nodes may call any
// of this but Tick.
class BehaviourManager {
  public:
    void Add(std::unique_ptr<BehaviourTree> tree) { _pending.push_back(std::move(tree)); }
    bool HasPending() const { return !_pending.empty(); }

    // What was added since the last tick joins in at the next one. A tree that throws is gone.
    void Tick();

    void Remove(const BehaviourTree& tree);
    void Reset();

  private:
    std::vector<std::shared_ptr<BehaviourTree>> _trees;  // null where one has just ended
    std::vector<std::shared_ptr<BehaviourTree>> _pending;
};

}  // namespace bingo
