#pragma once
#include <memory>

#include "foundation/RoutineRunner.h"

namespace bingo {

// Runs one routine at a time, for an owner that is no routine itself and looks now and then how it went:
//
//     if (!_reward.TryRun([] { return CollectReward(); }))
//         return;  // the first tap is still on its way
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
    bool IsComplete() const { return _run->IsComplete; }  // the last one has ended, and well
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
