#include "foundation/Clock.h"

#include <chrono>
#include <ctime>

namespace bingo {
namespace {

// Returns the seconds of a clock that also runs while the machine sleeps, unlike std::chrono::steady_clock.
double SteadySeconds() {
    std::timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

TimeSpan ToTimeSpan(double seconds) {
    return std::chrono::round<TimeSpan>(std::chrono::duration<double>(seconds));
}

}  // namespace

Date Clock::SystemNow() {
    return UnixEpoch +
           std::chrono::duration_cast<TimeSpan>(std::chrono::system_clock::now().time_since_epoch());
}

Clock::Clock(Pace pace, Date (*systemNow)())
    : _pace(pace),
      _systemNow(systemNow),
      _start(systemNow()),
      _realStart(IsRealTime() ? SteadySeconds() : 0) {}

double Clock::RealTime() const {
    return (IsRealTime() ? SteadySeconds() : FixedTime()) - _realStart;
}

Date Clock::UtcNow() const {
    if (IsRealTime())
        return _systemNow() + _shift;
    return _start + _shift + ToTimeSpan(FixedTime());
}

Date Clock::ServerNow() const {
    return _serverStart ? *_serverStart + ToTimeSpan(RealTime()) : UtcNow();
}

void Clock::SetServerNow(Date now) {
    _serverStart = now - ToTimeSpan(RealTime());
}

void Clock::SetUtcNow(Date now) {
    _shift += now - UtcNow();
}

void Clock::Skip(TimeSpan span) {
    _shift += span;
    _realStart -= std::chrono::duration<double>(span).count();
}

int Clock::LocalOffsetMinutes() const {
    if (_localOffsetMinutes)
        return *_localOffsetMinutes;
    const std::time_t now = ToUnixTime(UtcNow());
    std::tm local{};
    localtime_r(&now, &local);
    return static_cast<int>(local.tm_gmtoff / 60);
}

}  // namespace bingo
