#pragma once
#include <functional>
#include <list>

#include "foundation/Guard.h"
#include "foundation/Routine.h"

namespace bingo {

// Advances its routines by one step each, in the order of their start.
class RoutineRunner {
  public:
    using Flow = std::function<Routine<>()>;  // kept as long as the routine, which may use its captures
    using CompletionHandler = std::function<void()>;
    using ExceptionHandler = std::function<void(const std::exception&)>;  // is called while it is caught

    // Calls the flow at once; its first step is the next one. One of the handlers hears of its end. An
    // exception that nobody hears of is logged.
    void Enqueue(Flow flow, CompletionHandler onComplete = {}, ExceptionHandler onException = {});
    void Step();
    void Clear();  // drops what still runs

    int CountStarted() const { return _countStarted; }
    int CountCompleted() const { return _countSuccessful + _countError; }
    int CountSuccessful() const { return _countSuccessful; }
    int CountError() const { return _countError; }

  private:
    // A routine and all that must live as long.
    struct Entry {
        Flow Start;
        CompletionHandler OnComplete;
        ExceptionHandler OnException;
        std::optional<Routine<>> Running;
    };
    using Entries = std::list<Entry>;  // an entry never moves, since its routine refers to it
    void Complete(Entries::iterator entry);
    void Fail(Entries::iterator entry, const std::exception& error);
    Entries TakeOut(Entries::iterator entry);

    Entries _entries;
    int _countStarted = 0;
    int _countSuccessful = 0;
    int _countError = 0;
};

}  // namespace bingo
