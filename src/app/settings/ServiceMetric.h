#pragma once
#include <functional>

#include "app/settings/BingoPreferences.h"
#include "foundation/Clock.h"

namespace bingo {

// Counts what is allowed only so often a day or a match:
//
//     const int day = metric.GetMetricDay();
//     if (metric.GetMetricCount("WatchAd_DayLast", "WatchAd_DayCount", day) < limit)
//
// Two preferences make a counter: the day or match that it belongs to, and the count, which is 0 in any
// other.
class ServiceMetric {
  public:
    using MatchIdGetter = std::function<std::int64_t()>;  // 0 when there is no match
    ServiceMetric(BingoPreferences& preferences, const Clock& clock, MatchIdGetter getMatchId)
        : _preferences(preferences), _clock(clock), _getMatchId(std::move(getMatchId)) {}

    int GetMetricDay() const;  // changes at midnight UTC
    int GetMetricCurrentMatch() const;

    int GetMetricCount(std::string_view keyLast, std::string_view keyCount, int metric) const;
    void SetMetricCount(std::string_view keyLast, std::string_view keyCount, int metric, int countDelta);

  private:
    BingoPreferences& _preferences;
    const Clock& _clock;
    MatchIdGetter _getMatchId;
};

}  // namespace bingo
