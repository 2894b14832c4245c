#include "app/log/ZarnPerformance.h"

#include <algorithm>
#include <utility>

namespace bingo {

void ZarnPerformance::Stat::Start() {
    if (!std::exchange(_isRunning, true))
        _start = Clock::now();
}

void ZarnPerformance::Stat::Stop(double lag) {
    const Clock::time_point now = Clock::now();
    const double seconds =
        std::exchange(_isRunning, false) ? std::chrono::duration<double>(now - _start).count() : 0;
    TimeLast = seconds - lag;
    TimeMin = std::min(TimeMin, TimeLast);
    TimeMax = std::max(TimeMax, TimeLast);
    TimeSum += seconds;
    ++Count;
}

void ZarnPerformance::TimerStart(const std::string& key, bool reset) {
    Stat& timer = KeyTimerMap[key];
    if (reset)
        timer.Reset();
    timer.Start();
}

void ZarnPerformance::TimerStop(std::string_view key) {
    if (const auto timer = KeyTimerMap.find(key); timer != KeyTimerMap.end())
        timer->second.Stop();
}

}  // namespace bingo
