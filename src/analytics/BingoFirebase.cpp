#include "analytics/BingoFirebase.h"

namespace bingo {
namespace {

struct AsText {
    std::string operator()(std::monostate) const { return ""; }
    std::string operator()(bool value) const { return value ? "True" : "False"; }
    std::string operator()(const std::string& value) const { return value; }
    std::string operator()(const AnalyticsEnum& value) const { return value.Name; }
    std::string operator()(auto number) const { return ToText(number); }
};

TextMap AsTexts(const AnalyticsParameters& parameters) {
    TextMap texts;
    for (const auto& [name, value] : parameters)
        if (const std::string text = std::visit(AsText(), value); !name.empty() && !text.empty())
            texts[name] = text;
    return texts;
}

}  // namespace

void BingoFirebase::Init() {
    if (std::exchange(_isInitialized, true) || _config.Query("firebase.Enabled", "false") != "true")
        return;
    _startStatus = _sdk.CheckDependencies();
    if (_startStatus == DependencyStatus::Available ||
        _config.Query("firebase.FixDependencies", "false") != "true")
        return InitSdk();

    _sdk.FixDependencies([this] {
        if (_sdk.CheckDependencies() == DependencyStatus::Available)
            InitSdk();
    });
}

void BingoFirebase::InitSdk() {
    const std::string databaseUrl = _config.Query("firebase.DatabaseUrl", "");
    if (databaseUrl.find("://") == std::string::npos)
        return LogWarning("configuration: firebase.DatabaseUrl is \"" + databaseUrl +
                          "\", expected an address; analytics stays off");

    _sdk.Start({.ApiKey = _config.Query("firebase.ApiKey", ""),
                .AppId = _config.Query("firebase.AppId", ""),
                .DatabaseUrl = databaseUrl,
                .MessageSenderId = _config.Query("firebase.MessageSenderId", "")});
    if (_startStatus == DependencyStatus::Available)
        _sdk.Subscribe([](const std::string& /*token*/) {},
                       [this](const PushMessage& message) { OnMessageReceived(message); });
    FetchData();
    _isStarted = true;
}

void BingoFirebase::Deinit() {
    if (_isInitialized)
        throw std::logic_error("BingoFirebase::Deinit is not implemented");
}

void BingoFirebase::SetUserId(const Text& userId) {
    if (IsAvailable() && !userId.empty())
        _sdk.SetUserId(userId);
}

void BingoFirebase::SetUserAttributes(const AnalyticsParameters& parameters) {
    if (IsAvailable())
        for (const auto& [name, text] : AsTexts(parameters))
            _sdk.SetUserProperty(name, text);
}

void BingoFirebase::TrackEvent(const std::string& eventName, double, const std::string&,
                               const AnalyticsParameters& parameters) {
    if (IsAvailable())
        _sdk.LogEvent(eventName, AsTexts(parameters));
}

void BingoFirebase::FlushEvents() {
    if (IsAvailable() && !_isFetching)
        FetchData();
}

void BingoFirebase::FetchData() {
    if (_startStatus != DependencyStatus::Available)
        return;
    _sdk.Fetch([this] {
        _isFetching = false;
        if (_sdk.LastFetchStatus() == FetchStatus::Success)
            _sdk.ActivateFetched();
    });
    _isFetching = true;
}

std::optional<std::string> BingoFirebase::TryQuery(std::string_view key) const {
    if (!IsAvailable() || _startStatus != DependencyStatus::Available)
        return std::nullopt;
    const std::string* const value = _sdk.ActiveValues().Find(key);
    return value ? std::optional(*value) : std::nullopt;
}

void BingoFirebase::OnMessageReceived(const PushMessage& message) {
    if (!message.HasNotification || message.Data.empty())
        return;
    LaunchParameters.clear();
    for (const auto& [key, value] : message.Data)
        if (!key.empty())
            LaunchParameters[key] = value;
}

}  // namespace bingo
