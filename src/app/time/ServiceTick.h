#pragma once
#include <cstdint>

#include "foundation/Event.h"

namespace bingo {

// An event at each fixed step, before the routines run.
class ServiceTick {
  public:
    Event<double> OnTick;    // the seconds of the step
    std::int64_t Frame = 0;  // steps so far, including the current one

    void Tick(double seconds) {
        ++Frame;
        OnTick.Raise(seconds);
    }
};

}  // namespace bingo
