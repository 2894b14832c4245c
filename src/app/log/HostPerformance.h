#pragma once
#include "foundation/Clock.h"

namespace bingo {

// Frames per second of real time, from one tick to the next.
class HostPerformance {
  public:
    explicit HostPerformance(const Clock& clock) : _clock(clock) { Init(); }

    double FpsLast = 0;
    double TimeLast = 0;
    std::int64_t FrameCountLast = 0;

    void Init() { Note(0, _clock.RealTime()); }  // counts from now on
    void Tick() {
        const double now = _clock.RealTime();
        Note(static_cast<double>(_clock.FrameCount - FrameCountLast) / (now - TimeLast), now);
    }

  private:
    void Note(double fps, double now) {
        FpsLast = fps;
        TimeLast = now;
        FrameCountLast = _clock.FrameCount;
    }

    const Clock& _clock;
};

}  // namespace bingo
