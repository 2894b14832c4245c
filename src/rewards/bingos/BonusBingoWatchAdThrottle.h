#pragma once
#include "analytics/adverts/BingoFyber.h"
#include "app/settings/ServiceMetric.h"

namespace bingo {

// Limits the adverts watched in a day and in a match. Shares its counters with the store's adverts. Unused:
// the game offers no bingos for adverts.
struct BonusBingoWatchAdThrottle {
    ServiceMetric& Metric;
    int DayMaximum = 0;
    int GameMaximum = 0;

    bool AvailabilityRequest(int day, int game) const {
        return Metric.GetMetricCount(BingoFyber::DayLastKey, BingoFyber::DayCountKey, day) < DayMaximum &&
               Metric.GetMetricCount(BingoFyber::GameLastKey, BingoFyber::GameCountKey, game) < GameMaximum;
    }
    void AvailabilityReport(int count, int day, int game) {
        Metric.SetMetricCount(BingoFyber::DayLastKey, BingoFyber::DayCountKey, day, count);
        Metric.SetMetricCount(BingoFyber::GameLastKey, BingoFyber::GameCountKey, game, count);
    }
};

}  // namespace bingo
