#pragma once
#include <functional>

#include "foundation/containers/PriorityQueue.h"

namespace bingo {

// Actions to run at given times of the owner's clock. A full queue drops new ones.
class TimedActionQueue {
  public:
    using Action = std::function<void()>;
    explicit TimedActionQueue(int capacity) : _actions(capacity) {}

    int Count() const { return _actions.Count(); }
    void Clear() { _actions.Clear(); }
    void Enqueue(Action action, double time) { _actions.Add(std::move(action), time); }

    // Runs every action due by `time`, earliest first, including those added meanwhile.
    void Execute(double time) {
        while (_actions.Count() > 0 && _actions.TryPeek()->Priority <= time)
            _actions.TryExtractMin()->Value();
    }

  private:
    PriorityQueue<Action> _actions;
};

}  // namespace bingo
