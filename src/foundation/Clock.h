#pragma once
#include "foundation/fields/Values.h"

namespace bingo {

// The game's clocks. With a window they follow real time; without one they all advance with the fixed steps,
// so that runs are repeatable and as fast as the machine allows.
class Clock {
  public:
    static constexpr int StepsPerSecond = 30;
    static constexpr double StepSeconds = 1.0 / StepsPerSecond;

    // What drives all times except FixedTime.
    enum class Pace { WithSteps, RealTime };
    explicit Clock(Pace pace = Pace::WithSteps, Date (*systemNow)() = SystemNow);
    bool IsRealTime() const { return _pace == Pace::RealTime; }

    std::int64_t Steps() const { return _steps; }
    double FixedTime() const { return double(_steps) / StepsPerSecond; }  // whole steps, in seconds
    double RealTime() const;         // seconds since the start, unaffected by changes of the system clock
    Date UtcNow() const;             // the device's time; follows the system clock if IsRealTime
    Date ServerNow() const;          // the services' time; compare the dates that they send with this
    int LocalOffsetMinutes() const;  // local time minus UTC

    std::int64_t FrameCount = 0;
    double FrameSeconds = 0;  // duration of the last frame, at most 0.25 s, times TimeScale
    double TimeScale = 1;     // speed of frames and fixed steps

    // Sets the time sent by the services. Until then ServerNow is the device's time, which may be wrong.
    void SetServerNow(Date now);

    // Sets UtcNow, which continues from there. For tests, for runs that begin at a given date, and for a
    // server that follows the clock of its game.
    void SetUtcNow(Date now);
    void Skip(TimeSpan span);  // advances all times but FixedTime, as if the machine had slept
    void SetLocalOffsetMinutes(int minutes) { _localOffsetMinutes = minutes; }

    void AdvanceStep() { ++_steps; }

  private:
    static Date SystemNow();

    Pace _pace;
    Date (*_systemNow)();
    Date _start;                       // in UTC
    TimeSpan _shift{};                 // added by SetUtcNow and Skip
    double _realStart;                 // subtracted by RealTime, in seconds
    std::optional<Date> _serverStart;  // the services' time at the start
    std::int64_t _steps = 0;
    std::optional<int> _localOffsetMinutes;
};

}  // namespace bingo
