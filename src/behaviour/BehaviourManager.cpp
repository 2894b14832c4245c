#include "behaviour/BehaviourManager.h"

#include <algorithm>
#include <iterator>

namespace bingo {

void BehaviourManager::Tick() {
    for (auto& place : _trees) {
        const auto tree = place;  // keeps the tree alive if it is removed
        try {
            if (tree && tree->Tick() != STATE_RUNNING)
                place = nullptr;
        } catch (...) {
            place = nullptr;
            throw;
        }
    }
    std::erase(_trees, nullptr);
    std::ranges::move(_pending, std::back_inserter(_trees));
    _pending.clear();
}

void BehaviourManager::Remove(const BehaviourTree& tree) {
    const auto isSame = [&](const auto& other) { return other.get() == &tree; };
    std::ranges::replace_if(_trees, isSame, nullptr);
    std::erase_if(_pending, isSame);
}

void BehaviourManager::Reset() {
    std::ranges::fill(_trees, nullptr);
    _pending.clear();
}

}  // namespace bingo
