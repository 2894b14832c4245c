#pragma once
#include <algorithm>
#include <iterator>

#include "behaviour/BehaviourTree.h"

namespace bingo {

// Runs trees that nobody waits for, each until it no longer returns STATE_RUNNING.
class BehaviourManager {
  public:
    void Add(std::unique_ptr<BehaviourTree> tree) { _pending.push_back(std::move(tree)); }
    void Reset() {
        _trees.clear();
        _pending.clear();
    }

    // What was added since the last tick joins in at the next one.
    void Tick() {
        for (auto& place : _trees) {
            std::unique_ptr<BehaviourTree> tree = std::move(place);  // one that throws is gone
            if (tree && tree->Tick() == STATE_RUNNING)
                place = std::move(tree);
        }
        std::erase(_trees, nullptr);
        std::ranges::move(_pending, std::back_inserter(_trees));
        _pending.clear();
    }

  private:
    std::vector<std::unique_ptr<BehaviourTree>> _trees;
    std::vector<std::unique_ptr<BehaviourTree>> _pending;
};

}  // namespace bingo
