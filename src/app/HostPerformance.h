#pragma once
#include "foundation/Clock.h"

namespace bingo {

// Frames per second of real time, from one tick to the next.
class HostPerformance {
  public:
    explicit HostPerformance(const Clock& clock)
        : _clock(clock), _timeLast(clock.RealTime()), _frameCountLast(clock.FrameCount) {}

    double FpsLast = 0;
    void Tick() {
        const double now = _clock.RealTime();
        FpsLast = static_cast<double>(_clock.FrameCount - _frameCountLast) / (now - _timeLast);
        _timeLast = now;
        _frameCountLast = _clock.FrameCount;
    }

  private:
    const Clock& _clock;
    double _timeLast;
    std::int64_t _frameCountLast;
};

}  // namespace bingo
