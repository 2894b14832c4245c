#pragma once
#include "analytics/AnalyticsProvider.h"

namespace bingo {

class AnalyticsClient;

// A sink that sends each event to the game's own services, once there is a user. The game doesn't use it.
class BingoZeltaAnalytics : public IAnalyticsProvider {
  public:
    explicit BingoZeltaAnalytics(AnalyticsClient& client) : _client(client) {}

    Text AppVersion;
    Text DeviceId;
    Text UserId;

    void SetUserId(const Text& userId) override { UserId = userId; }
    void SetUserAttributes(const AnalyticsParameters& parameters) override;
    void TrackEvent(const std::string& eventName, double value, const std::string& info,
                    const AnalyticsParameters& parameters) override;
    void FlushEvents() override {}

  private:
    AnalyticsClient& _client;
};

}  // namespace bingo
