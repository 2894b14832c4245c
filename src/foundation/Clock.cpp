#include "foundation/Clock.h"

#include <chrono>
#include <ctime>

namespace bingo {
namespace {

// Unlike std::chrono::steady_clock this one goes on while the machine sleeps. Else a game that is woken the
// next day would live in yesterday.
double SteadySeconds() {
    std::timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

Date SystemNow() {
    return UnixEpoch +
           std::chrono::duration_cast<TimeSpan>(std::chrono::system_clock::now().time_since_epoch());
}

}  // namespace

Clock::Clock(Pace pace) : _pace(pace), _start(SystemNow()), _realStart(SteadySeconds()) {}

double Clock::RealTime() const {
    return _pace == Pace::RealTime ? SteadySeconds() - _realStart : FixedTime();
}

Date Clock::UtcNow() const {
    return _start + std::chrono::round<TimeSpan>(std::chrono::duration<double>(RealTime()));
}

void Clock::SetUtcNow(Date now) {
    _start = _start + (now - UtcNow());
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
