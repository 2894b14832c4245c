#pragma once
#include "app/settings/ServiceMetric.h"

namespace bingo {

// How many adverts may be watched in a day and in a match. Its counters are those of the store's adverts.
struct BonusBingoWatchAdThrottle {
    ServiceMetric& Metric;
    int DayMaximum = 0;
    int GameMaximum = 0;

    bool AvailabilityRequest(int day, int game) const {
        return Metric.GetMetricCount("WatchAd_DayLast", "WatchAd_DayCount", day) < DayMaximum &&
               Metric.GetMetricCount("WatchAd_GameLast", "WatchAd_GameCount", game) < GameMaximum;
    }
    void AvailabilityReport(int count, int day, int game) {
        Metric.SetMetricCount("WatchAd_DayLast", "WatchAd_DayCount", day, count);
        Metric.SetMetricCount("WatchAd_GameLast", "WatchAd_GameCount", game, count);
    }
};

}  // namespace bingo
