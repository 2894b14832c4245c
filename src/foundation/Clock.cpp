#include "foundation/Clock.h"

#include <chrono>
#include <cmath>
#include <ctime>

namespace bingo {
namespace {

constexpr std::int64_t TicksPerSecond = 10'000'000;
constexpr std::int64_t UnixEpochTicks = 621'355'968'000'000'000;

double SteadySeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

Date SystemNow() {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return {UnixEpochTicks + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100};
}

}  // namespace

Clock::Clock(Pace pace) : _pace(pace), _start(SystemNow()), _realStart(SteadySeconds()) {}

double Clock::RealTime() const {
    return _pace == Pace::RealTime ? SteadySeconds() - _realStart : FixedTime();
}

Date Clock::UtcNow() const {
    return {_start.Ticks + std::llround(RealTime() * TicksPerSecond)};
}

void Clock::SetUtcNow(Date now) {
    _start.Ticks += now.Ticks - UtcNow().Ticks;
}

int Clock::LocalOffsetMinutes() const {
    if (_localOffsetMinutes)
        return *_localOffsetMinutes;
    const std::time_t now = (UtcNow().Ticks - UnixEpochTicks) / TicksPerSecond;
    std::tm local{};
    localtime_r(&now, &local);
    return static_cast<int>(local.tm_gmtoff / 60);
}

}  // namespace bingo
