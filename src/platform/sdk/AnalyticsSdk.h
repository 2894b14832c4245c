#pragma once
#include <functional>

#include "foundation/Listening.h"
#include "foundation/fields/Fields.h"

namespace bingo {

struct StandInHost;

ENUM(DependencyStatus, Available, UnavailableDisabled, UnavailableInvalid, UnavilableMissing,
     UnavailablePermission, UnavailableUpdaterequired, UnavailableUpdating, UnavailableOther)
enum class FetchStatus { Success, Failure, Pending };

using TextMap = Map<std::string, std::string>;

// A message pushed to the device.
struct PushMessage {
    bool HasNotification = false;  // shown to the player
    TextMap Data;
};

// A service for analytics, remote configuration and push messages. Callbacks run on the main thread, never
// within the call.
class IAnalyticsSdk {
  public:
    struct Options {
        std::string ApiKey;
        std::string AppId;
        std::string DatabaseUrl;
        std::string MessageSenderId;
    };
    using OnDone = std::function<void()>;

    virtual ~IAnalyticsSdk() = default;
    virtual DependencyStatus CheckDependencies() = 0;
    virtual void FixDependencies(OnDone onDone) = 0;  // calls back even if it fails
    virtual void Start(const Options& options) = 0;   // starts collecting data

    virtual void SetUserId(const std::string& userId) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& text) = 0;
    virtual void LogEvent(const std::string& name, const TextMap& parameters) = 0;

    virtual void Fetch(OnDone onDone) = 0;  // calls back even if it fails
    virtual FetchStatus LastFetchStatus() const = 0;
    virtual void ActivateFetched() = 0;
    virtual const TextMap& ActiveValues() const = 0;

    virtual void Subscribe(std::function<void(const std::string& token)> onToken,
                           std::function<void(const PushMessage& message)> onMessage) = 0;
};

// A stand-in that records events and other calls, and reads configuration and notifications from files in the
// data folder, each a JSON map of texts.
class AnalyticsStandIn : public IAnalyticsSdk {
  public:
    static constexpr auto RemoteConfigName = "remote-config.json";
    // The file is read when the window regains focus.
    static constexpr auto NotificationName = "notification.json";

    // Create this before other listeners to OnFocussed, so that they find the notification.
    explicit AnalyticsStandIn(const StandInHost& host);

    std::optional<TextMap> LaunchNotification;  // the notification that opened the game

    DependencyStatus CheckDependencies() override;
    void FixDependencies(OnDone onDone) override;
    void Start(const Options& options) override;

    void SetUserId(const std::string& userId) override;
    void SetUserProperty(const std::string& name, const std::string& text) override;
    void LogEvent(const std::string& name, const TextMap& parameters) override;

    void Fetch(OnDone onDone) override;
    FetchStatus LastFetchStatus() const override { return _fetchStatus; }
    void ActivateFetched() override;
    const TextMap& ActiveValues() const override { return _active; }

    void Subscribe(std::function<void(const std::string& token)> onToken,
                   std::function<void(const PushMessage& message)> onMessage) override;

  private:
    void OnFocussed(const bool& hasFocus);

    const StandInHost& _host;
    FetchStatus _fetchStatus = FetchStatus::Pending;
    TextMap _fetched;
    TextMap _active;
    std::function<void(const PushMessage& message)> _onMessage;
    Listening _listening;
};

// Reads a JSON map, or throws if the text isn't one. Numbers and booleans become text.
TextMap ReadTextMap(std::string_view json);

}  // namespace bingo
