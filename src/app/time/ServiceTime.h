#pragma once
#include <limits>

#include "app/EventBus.h"
#include "foundation/Clock.h"

namespace bingo {

// The source of OnTimeUpdated, a record per second of fixed time. Displays of the time left listen to it,
// through EverySecond.
class ServiceTime {
  public:
    struct OnTimeUpdated {
        float Cycle = 0;  // seconds between two records
    };

    ServiceTime(EventBus& eventBus, const Clock& clock, float cycle = 1)
        : _eventBus(eventBus), _clock(clock) {
        Init(cycle);
    }

    float Cycle = 0;
    void Init(float cycle = 1) {  // the next step sends the first record
        Cycle = cycle;
        _nextTime = _clock.FixedTime();
    }
    void Deinit() { _nextTime = std::numeric_limits<double>::infinity(); }

    // Call this at each fixed step. After a gap, it catches up with one record per step.
    void Tick() {
        if (_clock.FixedTime() < _nextTime)
            return;
        _nextTime += Cycle;
        _eventBus.Send(OnTimeUpdated{Cycle});
    }

  private:
    EventBus& _eventBus;
    const Clock& _clock;
    double _nextTime = 0;
};

}  // namespace bingo
