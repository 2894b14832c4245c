#include "analytics/AnalyticsProvider.h"

#include "foundation/Guard.h"

namespace bingo {

void AnalyticsProvider::SetUserId(const Text& userId) {
    for (IAnalyticsProvider* provider : _providers)
        Guard([&] { provider->SetUserId(userId); });
}

void AnalyticsProvider::SetUserAttributes(const AnalyticsParameters& parameters) {
    for (IAnalyticsProvider* provider : _providers)
        Guard([&] { provider->SetUserAttributes(parameters); });
}

void AnalyticsProvider::TrackEvent(const std::string& eventName, double value, const std::string& info,
                                   const AnalyticsParameters& parameters) {
    for (IAnalyticsProvider* provider : _providers)
        Guard([&] { provider->TrackEvent(eventName, value, info, parameters); });
}

void AnalyticsProvider::FlushEvents() {
    for (IAnalyticsProvider* provider : _providers)
        Guard([&] { provider->FlushEvents(); });
}

}  // namespace bingo
