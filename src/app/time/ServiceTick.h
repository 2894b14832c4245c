#pragma once
#include <cstdint>

#include "foundation/Event.h"

namespace bingo {

// Tells everyone of each fixed step, before the routines take theirs.
class ServiceTick {
  public:
    Event<double> OnTick;    // the seconds of the step
    std::int64_t Frame = 0;  // steps until now, this one included

    void Tick(double seconds) {
        ++Frame;
        OnTick.Raise(seconds);
    }
};

}  // namespace bingo
