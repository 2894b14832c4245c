#include "foundation/RoutineRunner.h"

namespace bingo {

void RoutineRunner::Enqueue(Flow flow, CompletionHandler onComplete, ExceptionHandler onException) {
    ++_countStarted;
    const auto entry =
        _entries.emplace(_entries.end(), std::move(flow), std::move(onComplete), std::move(onException));
    try {
        entry->Running = entry->Start();
    } catch (const std::exception& error) {
        Fail(entry, error);
    }
}

void RoutineRunner::Step() {
    auto next = _entries.begin();
    // Routines enqueued meanwhile start in the next step.
    for (auto count = _entries.size(); count > 0; --count) {
        const auto entry = next++;
        try {
            if (!entry->Running->Advance())
                Complete(entry);
        } catch (const std::exception& error) {
            Fail(entry, error);
        }
    }
}

void RoutineRunner::Clear() {
    // Empties the list first, so that destructors of the routines may use the runner.
    const Entries dropped = std::exchange(_entries, {});
}

void RoutineRunner::Complete(Entries::iterator entry) {
    // Keeps the entry alive while its handler runs.
    const Entries ended = TakeOut(entry);
    ++_countSuccessful;
    if (entry->OnComplete)
        Guard(entry->OnComplete);
}

void RoutineRunner::Fail(Entries::iterator entry, const std::exception& error) {
    const Entries ended = TakeOut(entry);
    ++_countError;
    if (entry->OnException)
        Guard([&] { entry->OnException(error); });
    else
        LogException(error);
}

RoutineRunner::Entries RoutineRunner::TakeOut(Entries::iterator entry) {
    Entries taken;
    taken.splice(taken.end(), _entries, entry);
    return taken;
}

}  // namespace bingo
