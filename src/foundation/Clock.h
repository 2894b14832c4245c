#pragma once
#include "foundation/fields/Values.h"

namespace bingo {

// Every time that the game reads. With a window, real time passes; without one, all of them advance with the
// fixed steps, so that a run is the same each time and as fast as the machine allows.
class Clock {
  public:
    static constexpr int StepsPerSecond = 30;
    static constexpr double StepSeconds = 1.0 / StepsPerSecond;

    // How time passes for all but the fixed steps.
    enum class Pace { WithSteps, RealTime };
    explicit Clock(Pace pace = Pace::WithSteps, Date (*systemNow)() = SystemNow);
    bool IsRealTime() const { return _pace == Pace::RealTime; }

    std::int64_t Steps() const { return _steps; }
    double FixedTime() const { return double(_steps) / StepsPerSecond; }  // whole steps, in seconds
    double RealTime() const;  // seconds since the start; no correction of the system's clock changes them
    Date UtcNow() const;      // by the device. In real time it follows each correction of the system's clock
    Date ServerNow() const;   // by the services: all that they date is compared with this, and nothing else
    int LocalOffsetMinutes() const;  // what the local time is ahead of UTC

    std::int64_t FrameCount = 0;
    double FrameSeconds = 0;  // that the last frame took, scaled
    double TimeScale = 1;     // of frames and fixed steps

    // As they have just told it. Until then it is the device's time, which may be wrong by any length.
    void SetServerNow(Date now);

    // For tests, and for runs that begin at a set date. Time goes on from there.
    void SetUtcNow(Date now);
    void Skip(TimeSpan span);  // as if the machine slept: all times advance
    void SetLocalOffsetMinutes(int minutes) { _localOffsetMinutes = minutes; }

    void AdvanceStep() { ++_steps; }

  private:
    static Date SystemNow();

    Pace _pace;
    Date (*_systemNow)();
    Date _start;                       // in UTC
    TimeSpan _shift{};                 // by SetUtcNow
    double _realStart;                 // of the machine's steady clock
    std::optional<Date> _serverStart;  // what the services' clock showed then
    std::int64_t _steps = 0;
    std::optional<int> _localOffsetMinutes;
};

}  // namespace bingo
