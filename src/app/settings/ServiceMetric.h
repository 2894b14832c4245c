#pragma once
#include <functional>

#include "app/settings/BingoPreferences.h"
#include "foundation/Clock.h"

namespace bingo {

// Counters for what is limited per day or per match:
//
//     const int day = metric.GetMetricDay();
//     if (metric.GetMetricCount("WatchAd_DayLast", "WatchAd_DayCount", day) < limit)
//
// A counter has two preferences: its day or match, and the count, which is 0 on another day or match.
class ServiceMetric {
  public:
    using MatchIdGetter = std::function<std::int64_t()>;  // of the last match begun; 0 before the first
    ServiceMetric(BingoPreferences& preferences, const Clock& clock, MatchIdGetter getMatchId)
        : _preferences(preferences), _clock(clock), _getMatchId(std::move(getMatchId)) {}

    int GetMetricDay() const;  // changes at midnight UTC
    int GetMetricCurrentMatch() const;

    int GetMetricCount(std::string_view keyLast, std::string_view keyCount, int metric) const;
    // Adds countDelta to the count.
    void SetMetricCount(std::string_view keyLast, std::string_view keyCount, int metric, int countDelta);

  private:
    BingoPreferences& _preferences;
    const Clock& _clock;
    MatchIdGetter _getMatchId;
};

}  // namespace bingo
