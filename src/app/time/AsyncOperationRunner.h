#pragma once
#include <memory>

#include "foundation/RoutineRunner.h"

namespace bingo {

// A runner for one routine at a time, whose owner isn't a routine itself and polls the result:
//
//     if (!_reward.TryRun([] { return CollectReward(); }))
//         return;  // still busy with the first tap
class AsyncOperationRunner {
  public:
    explicit AsyncOperationRunner(RoutineRunner& async) : _async(async) {}

    bool TryRun(RoutineRunner::Flow operation) {
        if (IsRunning())
            return false;
        *_run = {.IsRunning = true};
        _async.Enqueue(
            std::move(operation), [run = _run] { *run = {.IsComplete = true}; },
            [run = _run](const std::exception&) { *run = {.Exception = std::current_exception()}; });
        return true;
    }

    bool IsRunning() const { return _run->IsRunning; }
    bool IsComplete() const { return _run->IsComplete; }  // the last routine has succeeded
    std::exception_ptr Exception() const { return _run->Exception; }

  private:
    struct Run {
        bool IsRunning = false;
        bool IsComplete = false;
        std::exception_ptr Exception;
    };

    RoutineRunner& _async;
    std::shared_ptr<Run> _run = std::make_shared<Run>();  // shared with the routine, which may outlive this
};

}  // namespace bingo
