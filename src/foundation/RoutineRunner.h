#pragma once
#include <functional>
#include <list>

#include "foundation/Guard.h"
#include "foundation/Routine.h"

namespace bingo {

// A set of routines. Each Step advances all of them, in the order in which they were started.
class RoutineRunner {
  public:
    using Flow = std::function<Routine<>()>;  // lives as long as the routine, which may use its captures
    using CompletionHandler = std::function<void()>;
    // Called inside the catch block, where std::current_exception is available.
    using ExceptionHandler = std::function<void(const std::exception&)>;

    // Creates the routine now; it starts with the next Step. One of the handlers is called at its end. An
    // exception without a handler is logged.
    void Enqueue(Flow flow, CompletionHandler onComplete = {}, ExceptionHandler onException = {});
    void Step();
    void Clear();  // drops unfinished routines; calls no handlers

    int CountStarted() const { return _countStarted; }
    int CountCompleted() const { return _countSuccessful + _countError; }
    int CountSuccessful() const { return _countSuccessful; }
    int CountError() const { return _countError; }

  private:
    // A routine and everything that must live as long.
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
