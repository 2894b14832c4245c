#include "powerplay/PowerPlayManager.h"

#include "foundation/Guard.h"

namespace bingo {

void PowerPlayManager::ApplyEffects(const std::vector<std::int64_t>& rescuedCharacters) {
    _current = nullptr;
    _queue.clear();
    for (const std::int64_t characterId : rescuedCharacters) {
        const BnPowerPlayDto* const powerPlay = _powerPlays.GetPowerPlayByCharacterId(characterId);
        if (powerPlay && powerPlay->isPassive)
            Guard([&] { ApplyBehaviour(powerPlay->behaviourId); });
    }
}

bool PowerPlayManager::ApplyBehaviour(std::int64_t behaviourId) {
    auto tree = _behaviours.GetBehaviour(behaviourId);
    if (!tree)
        return false;
    // Touches are blocked until the match begins, so a node that waits for the player's choice must fail.
    tree->Blackboard.InsertEntry<bool>("Selection_Cancelled", true);
    _queue.push_back(std::move(tree));
    return true;
}

void PowerPlayManager::Tick() {
    if (_current) {
        STATUS status = STATE_FAILED;  // stays if the tree throws
        Guard([&] { status = _current->Tick(); });
        if (HasEnded(status))
            _current = nullptr;
    }
    if (!_current && !_queue.empty()) {
        _current = std::move(_queue.front());
        _queue.pop_front();
    }
}

}  // namespace bingo
