#include "platform/sdk/AnalyticsSdk.h"

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "platform/sdk/StandIn.h"

namespace bingo {
namespace {

constexpr auto Sdk = "analytics";

Value AsValue(const TextMap& texts) {
    Map<std::string, Value> values = XDictionary<std::string, Value>();  // {} when empty, not null
    for (const auto& [name, text] : texts)
        values[name] = text;
    return values;
}

// Reads a map from a file: empty if the file is missing, absent and logged if it can't be used.
std::optional<TextMap> ReadTextMapFile(const std::filesystem::path& file) {
    try {
        return ReadTextMap(ReadFile(file).value_or("{}"));
    } catch (const std::exception& error) {
        LogWarning(file.string() + ": " + error.what());
        return std::nullopt;
    }
}

}  // namespace

TextMap ReadTextMap(std::string_view json) {
    const auto value = FromJson<Value>(json);
    const auto* const map = value.As<Map<std::string, Value>>();
    if (!map)
        throw std::runtime_error(R"(expected a map such as {"key": "text"})");
    TextMap texts;
    for (const auto& [key, each] : *map)
        texts[key] = each.ValueOr(ToJson(each));
    return texts;
}

AnalyticsStandIn::AnalyticsStandIn(const StandInHost& host) : _host(host) {
    _listening.To(_host.Stage.OnFocussed, {this, &AnalyticsStandIn::OnFocussed});
}

DependencyStatus AnalyticsStandIn::CheckDependencies() {
    _host.Record(Sdk, "check");
    return DependencyStatus::Available;
}

void AnalyticsStandIn::FixDependencies(OnDone onDone) {
    _host.Record(Sdk, "repair");
    _host.Later(std::move(onDone));
}

void AnalyticsStandIn::Start(const Options& options) {
    _host.Record(Sdk, "start", {{"appId", options.AppId}});  // without the secret key
}

void AnalyticsStandIn::SetUserId(const std::string& userId) {
    _host.Record(Sdk, "user", {{"id", userId}});
}

void AnalyticsStandIn::SetUserProperty(const std::string& name, const std::string& text) {
    _host.Record(Sdk, "property", {{"name", name}, {"value", text}});
}

void AnalyticsStandIn::LogEvent(const std::string& name, const TextMap& parameters) {
    _host.Record(Sdk, "event", {{"name", name}, {"parameters", AsValue(parameters)}});
}

void AnalyticsStandIn::Fetch(OnDone onDone) {
    _host.Record(Sdk, "fetch");
    _fetchStatus = FetchStatus::Pending;
    _host.Later([this, onDone = std::move(onDone)] {
        const std::optional<TextMap> values = ReadTextMapFile(_host.Folder / RemoteConfigName);
        _fetchStatus = values ? FetchStatus::Success : FetchStatus::Failure;
        _fetched = values.value_or(_fetched);
        onDone();
    });
}

void AnalyticsStandIn::ActivateFetched() {
    _host.Record(Sdk, "activate");
    _active = _fetched;
}

void AnalyticsStandIn::Subscribe(std::function<void(const std::string& token)> onToken,
                                 std::function<void(const PushMessage& message)> onMessage) {
    _host.Record(Sdk, "subscribe");
    _onMessage = std::move(onMessage);
    _host.Later([this, onToken = std::move(onToken)] {
        onToken("stand-in");
        if (const std::optional<TextMap> data = std::exchange(LaunchNotification, {}))
            _onMessage({true, *data});
    });
}

// Deletes the notification file and delivers its content. A file with a mistake stays, to be corrected.
void AnalyticsStandIn::OnFocussed(const bool& hasFocus) {
    const std::filesystem::path file = _host.Folder / NotificationName;
    std::error_code error;
    if (!hasFocus || !_onMessage || !exists(file, error))
        return;
    if (const std::optional<TextMap> data = ReadTextMapFile(file)) {
        remove(file, error);
        Guard([&] { _onMessage({true, *data}); });
    }
}

}  // namespace bingo
