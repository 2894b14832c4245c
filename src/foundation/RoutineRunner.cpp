#include "foundation/RoutineRunner.h"

namespace bingo {

void RoutineRunner::Start(Flow flow, EndHandler onEnd) {
    const auto entry = _entries.emplace(_entries.end(), std::move(flow), std::move(onEnd));
    try {
        entry->Running = entry->Start();
    } catch (...) {
        End(entry, std::current_exception());
    }
}

void RoutineRunner::Step() {
    auto next = _entries.begin();
    // Those that are started meanwhile begin in the next step.
    for (auto count = _entries.size(); count > 0; --count) {
        const auto entry = next++;
        std::exception_ptr error;
        try {
            if (entry->Running->Advance())
                continue;
        } catch (...) {
            error = std::current_exception();
        }
        End(entry, error);
    }
}

void RoutineRunner::Clear() {
    const Entries dropped = std::exchange(_entries, {});
}

void RoutineRunner::End(Entries::iterator entry, std::exception_ptr error) {
    Entries ended;
    ended.splice(ended.end(), _entries, entry);
    Guard([&] {
        if (entry->OnEnd)
            entry->OnEnd(error);
        else if (error)
            std::rethrow_exception(error);
    });
}

}  // namespace bingo
