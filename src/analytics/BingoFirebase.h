#pragma once
#include "analytics/AnalyticsProvider.h"
#include "app/scene/IService.h"
#include "app/settings/IConfigProvider.h"
#include "platform/sdk/AnalyticsSdk.h"

namespace bingo {

// The analytics SDK in its three roles: an event sink, a source of configuration, and the receiver of
// notifications. It does nothing until it is started, which never happens for a child.
class BingoFirebase : public IService, public IAnalyticsProvider, public IConfigProvider {
  public:
    BingoFirebase(const IConfigProvider& config, IAnalyticsSdk& sdk) : _config(config), _sdk(sdk) {}

    void Init() override;
    void Deinit() override;  // throws once initialized: the SDK can't be shut down
    bool IsInitialized() const override { return _isInitialized; }
    bool IsStarted() const override { return _isStarted; }
    bool IsAvailable() const override { return _isStarted; }

    // Parameters are passed to the SDK as text. The value and the info of an event are dropped.
    void SetUserId(const Text& userId) override;
    void SetUserAttributes(const AnalyticsParameters& parameters) override;
    void TrackEvent(const std::string& eventName, double value, const std::string& info,
                    const AnalyticsParameters& parameters) override;
    void FlushEvents() override;  // fetches the configuration again

    std::optional<std::string> TryQuery(std::string_view key) const override;
    bool IsFetching() const { return _isFetching; }

    TextMap LaunchParameters;  // data of the last notification; JumpToManager takes out the links

  private:
    void InitSdk();
    void FetchData();
    void OnMessageReceived(const PushMessage& message);

    const IConfigProvider& _config;
    IAnalyticsSdk& _sdk;
    DependencyStatus _startStatus = DependencyStatus::UnavailableOther;  // unless Available, it only sends
    bool _isInitialized = false;
    bool _isStarted = false;
    bool _isFetching = false;
};

}  // namespace bingo
