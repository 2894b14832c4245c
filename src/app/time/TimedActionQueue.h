#pragma once
#include <functional>

#include "foundation/containers/PriorityQueue.h"

namespace bingo {

// What is to happen at a certain time of the owner's clock.
class TimedActionQueue {
  public:
    using Action = std::function<void()>;
    explicit TimedActionQueue(int capacity) : _actions(capacity) {}

    int Count() const { return _actions.Count(); }
    void Clear() { _actions.Clear(); }
    void Enqueue(Action action, double time) { _actions.Add(std::move(action), time); }

    // Runs what is due by then, the earliest first, with what these actions enqueue for the same time.
    void Execute(double time) {
        while (_actions.Count() > 0 && _actions.TryPeek()->Priority <= time)
            _actions.TryExtractMin()->Value();
    }

  private:
    PriorityQueue<Action> _actions;
};

}  // namespace bingo
