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

// What was pushed to the device.
struct PushMessage {
    bool HasNotification = false;  // the player has seen it
    TextMap Data;
};

// A service for analytics, remote configuration and push messages. It never answers within the call.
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
    virtual void FixDependencies(OnDone onDone) = 0;  // whatever came of it
    virtual void Start(const Options& options) = 0;   // from now on it collects

    virtual void SetUserId(const std::string& userId) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& text) = 0;
    virtual void LogEvent(const std::string& name, const TextMap& parameters) = 0;

    virtual void Fetch(OnDone onDone) = 0;
    virtual FetchStatus LastFetchStatus() const = 0;
    virtual void ActivateFetched() = 0;
    virtual const TextMap& ActiveValues() const = 0;

    virtual void Subscribe(std::function<void(const std::string& token)> onToken,
                           std::function<void(const PushMessage& message)> onMessage) = 0;
};

// Writes each call down, and takes from files in the data folder what would come from afar. Both are a JSON
// map of texts.
class AnalyticsStandIn : public IAnalyticsSdk {
  public:
    static constexpr auto RemoteConfigName = "remote-config.json";
    static constexpr auto NotificationName = "notification.json";  // taken when the window regains focus

    explicit AnalyticsStandIn(const StandInHost& host);  // before anyone else listens to the focus

    std::optional<TextMap> LaunchNotification;  // by which the game was opened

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

// A number or a truth counts as its text. Throws when it is no such map.
TextMap ReadTextMap(std::string_view json);

}  // namespace bingo
