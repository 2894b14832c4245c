#pragma once
#include "app/EventBus.h"
#include "foundation/Clock.h"

namespace bingo {

// Sends OnTimeUpdated on the event bus once a second of fixed time: what every countdown on the screen
// listens to.
class ServiceTime {
  public:
    struct OnTimeUpdated {
        float Cycle = 0;  // seconds from one to the next
    };

    ServiceTime(EventBus& eventBus, const Clock& clock, float cycle = 1)
        : _eventBus(eventBus), _clock(clock), _cycle(cycle), _nextTime(clock.FixedTime()) {}

    // For each fixed step. After a gap it catches up, one record a step.
    void Tick() {
        if (_clock.FixedTime() < _nextTime)
            return;
        _nextTime += _cycle;
        _eventBus.Send(OnTimeUpdated{_cycle});
    }

  private:
    EventBus& _eventBus;
    const Clock& _clock;
    float _cycle;
    double _nextTime;
};

}  // namespace bingo
