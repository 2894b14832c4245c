#pragma once
#include <deque>
#include <vector>

#include "behaviour/BehaviourData.h"
#include "online/clients/IPowerPlayData.h"

namespace bingo {

// Runs the passive power plays before a match begins, one after another, each to its end.
class PowerPlayManager {
  public:
    PowerPlayManager(BehaviourData& behaviours, const IPowerPlayData& powerPlays)
        : _behaviours(behaviours), _powerPlays(powerPlays) {}

    // Queues the passive power plays of these characters, and drops any left from an earlier match.
    void ApplyEffects(const std::vector<std::int64_t>& rescuedCharacters);
    bool ApplyBehaviour(std::int64_t behaviourId);  // queues a tree; false if there is none
    bool HasBehaviours() const { return _current || !_queue.empty(); }
    void Tick();

  private:
    BehaviourData& _behaviours;
    const IPowerPlayData& _powerPlays;
    std::unique_ptr<BehaviourTree> _current;
    std::deque<std::unique_ptr<BehaviourTree>> _queue;
};

}  // namespace bingo
