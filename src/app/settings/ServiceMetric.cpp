#include "app/settings/ServiceMetric.h"

#include "foundation/Calendar.h"

namespace bingo {

int ServiceMetric::GetMetricDay() const {
    return static_cast<int>(DaysSince1970(_clock.ServerNow()).count());
}

int ServiceMetric::GetMetricCurrentMatch() const {
    return static_cast<int>(_getMatchId());  // the low half is enough to distinguish matches
}

int ServiceMetric::GetMetricCount(std::string_view keyLast, std::string_view keyCount, int metric) const {
    return _preferences.Get<int>(keyLast) == metric ? _preferences.Get<int>(keyCount) : 0;
}

void ServiceMetric::SetMetricCount(std::string_view keyLast, std::string_view keyCount, int metric,
                                   int countDelta) {
    const int count = GetMetricCount(keyLast, keyCount, metric) + countDelta;
    _preferences.Set(keyLast, metric);
    _preferences.Set(keyCount, count);
}

}  // namespace bingo
