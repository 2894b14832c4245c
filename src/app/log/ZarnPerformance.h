#pragma once
#include <chrono>
#include <limits>
#include <map>
#include <string>

namespace bingo {

// Named stopwatches, to find out where the time goes:
//
//     ZarnPerformance::TimerStart("deal");
//     …
//     ZarnPerformance::TimerStop("deal");
//     LogInfo(fmt::format("{} s on average", ZarnPerformance::KeyTimerMap["deal"].TimeAverage()));
class ZarnPerformance {
  public:
    // Measurements in seconds.
    class Stat {
      public:
        int Count = 0;
        double TimeMin = std::numeric_limits<double>::max();
        double TimeMax = std::numeric_limits<double>::lowest();
        double TimeSum = 0;
        double TimeLast = 0;
        double TimeAverage() const { return TimeSum / Count; }

        void Start();
        void Stop(double lag = 0);  // lag: seconds of the interval that count only in the sum
        void Reset() { *this = {}; }

      private:
        using Clock = std::chrono::steady_clock;
        Clock::time_point _start;
        bool _isRunning = false;
    };
    static inline std::map<std::string, Stat, std::less<>> KeyTimerMap;

    static void TimerStart(const std::string& key, bool reset = false);
    static void TimerStop(std::string_view key);
};

}  // namespace bingo
