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
    using EndHandler = std::function<void(std::exception_ptr error)>;  // without an error all went well

    // Calls the flow at once; its first step is the next one. What a routine throws that has no end handler
    // is logged.
    void Start(Flow flow, EndHandler onEnd = {});
    void Step();
    void Clear();  // drops what still runs

  private:
    // A routine and all that must live as long.
    struct Entry {
        Flow Start;
        EndHandler OnEnd;
        std::optional<Routine<>> Running;
    };
    using Entries = std::list<Entry>;  // an entry never moves, since its routine refers to it
    void End(Entries::iterator entry, std::exception_ptr error);

    Entries _entries;
};

}  // namespace bingo
