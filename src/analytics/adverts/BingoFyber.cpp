#include "analytics/adverts/BingoFyber.h"

#include "analytics/adverts/PopupAd.h"
#include "app/settings/ServiceMetric.h"
#include "foundation/Reply.h"
#include "platform/sdk/AdvertSdk.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {
namespace {

template <class T>
void CallIfSet(const std::function<void(T)>& callback, std::type_identity_t<T> answer) {
    if (callback)
        callback(answer);
}

// Returns the settings for the SDK, with an empty object in place of missing or invalid JSON.
IAdvertSdk::Settings ReadSdkSettings(const IConfigProvider& config) {
    const auto read = [&](const char* key) {
        const Value value = config.QueryAsJson(key, Value());
        return std::pair(value.IsNull() ? "{}" : config.Query(key, ""), value);
    };
    const auto [text, bundles] = read("fyber.BundlesConfig");
    const auto* const adapters = bundles["adapters"].As<List<Value>>();
    return {read("fyber.BundlesInfo").first, text, adapters ? int(adapters->size()) : 0};
}

// Returns an advert, or an empty text if the SDK finds none in time. A later response is ignored.
Routine<std::string> RequestAd(IAdvertSdk& sdk, double timeoutSeconds) {
    const Reply<std::string> found;
    sdk.Request([found](IAdvertSdk::Offer offer, const std::string& ad) {
        found(offer == IAdvertSdk::Offer::Available ? ad : "");
    });
    const auto ad = co_await found.WaitAtMost(BingoService::Application->Time, timeoutSeconds);
    co_return ad.value_or("");
}

// Has no timeout: only the SDK knows how long an advert takes.
Routine<WatchAdResult> PlayAd(IAdvertSdk& sdk, std::string ad) {
    const Reply<std::string> message;
    sdk.Play(ad, [] {}, message);
    const bool isFinished = co_await message.Wait() == IAdvertSdk::Finished;
    co_return isFinished ? WatchAdResult{.IsComplete = true} : WatchAdResult::Failure("Warning_Ad_Failed");
}

}  // namespace

BingoFyber::BingoFyber(const IConfigProvider& config, RoutineRunner& async, const ServiceCoppa& ageCheck,
                       IAdvertSdk& sdk)
    : _config(config), _async(async), _ageCheck(ageCheck), _sdk(sdk) {}

// Restarts the SDK if the user has changed, since it reports each view with the user's id.
void BingoFyber::Init() {
    const std::string userId = std::to_string(BingoService::User->GetZeltaUserId());
    if (_isInitialized && userId != _userId)
        return StartSdk(_config.Query("fyber.AppId", ""), userId);
    if (_isInitialized || _config.Query("fyber.Enabled", "true") != "true" ||
        _config.QueryAsJson("EnableAds", 1) == 0 || _ageCheck.IsAgeRestricted())
        return;

    WatchAdDayMaximum = _config.QueryAsJson("WatchAd_DayLimit", 100);
    WatchAdGameMaximum = _config.QueryAsJson("WatchAd_GameLimit", 100);
    const std::string appId = _config.Query("fyber.AppId", "");
    if (appId.empty())
        return;
    _sdk.Configure(ReadSdkSettings(_config));
    StartSdk(appId, userId);
}

// If the SDK throws, there are no adverts until the next login: they might be credited to nobody, or to the
// user before.
void BingoFyber::StartSdk(const std::string& appId, const std::string& userId) {
    _isInitialized = false;
    _listening.End();
    _ad.reset();
    _sdk.Start({appId, userId, _config.Query("fyber.Token", ""), "com.fyber.ad.watchtoken"});
    _userId = userId;
    _listening.To(_sdk.NativeError, {this, &BingoFyber::HandlePluginNativeException});
    _isInitialized = true;
}

bool BingoFyber::IsAvailable() const {
    return _isInitialized && !_ageCheck.IsAgeRestricted();
}

void BingoFyber::HandlePluginNativeException(const std::string& message) {
    LogException(std::runtime_error(message));  // never thrown, so it has no stack
}

Routine<bool> BingoFyber::BeginAdWatchFlow() {
    if (!IsAvailable())
        co_return false;
    Mediate();
    if (_isAdMediating) {  // block the map meanwhile, or the advert could cover a match
        const BingoPopup::WaitingPopup waiting;
        while (_isAdMediating)
            co_await NextStep();
    }
    if (const auto* const other = BingoService::Screen->GetScreen<PopupAd>(); other && other->IsBusy())
        co_return false;

    const Reply<WatchAdResult> result;
    const Ref<PopupAd> shown = &BingoPopup::Show<PopupAd>([&](PopupAd& popup) { popup.Init(*this, result); });
    while (shown && !result.HasArrived())
        co_await NextStep();

    const WatchAdResult outcome = result.ValueOr({});
    const bool isWatched = outcome.IsComplete && !outcome.IsError;
    if (!isWatched)
        co_await BingoFlowTools::WaitWhilePushed(
            &BingoPopup::ShowMessage(outcome.Error.empty() ? "Warning_Ad_Failed" : outcome.Error));
    Mediate();  // load the next advert
    co_return isWatched;
}

void BingoFyber::Mediate(OnMediated callback) {
    if (!IsAvailable() || _ad || _isAdMediating || _isAdPlaying)
        return CallIfSet(callback, IsAvailable() && _ad);
    _isAdMediating = true;
    _async.Enqueue([this, callback] { return DoMediate(callback); });
}

Routine<> BingoFyber::DoMediate(OnMediated callback) {
    try {
        if (std::string ad = co_await RequestAd(_sdk, _config.QueryAsJson("ad.timeout", 10.0)); !ad.empty())
            _ad = std::move(ad);
    } catch (const std::exception& error) {
        LogException(error);
    }
    _isAdMediating = false;
    CallIfSet(callback, IsAdAvailable());
}

void BingoFyber::Play(OnResult callback) {
    if (!IsAvailable() || _isAdPlaying || !_ad)
        return CallIfSet(callback, WatchAdResult::Failure("Warning_Ad_Unavailable"));
    _isAdPlaying = true;
    _async.Enqueue([this, ad = *std::exchange(_ad, {}), callback] { return DoPlay(ad, callback); });
}

Routine<> BingoFyber::DoPlay(std::string ad, OnResult callback) {
    WatchAdResult result = WatchAdResult::Failure("Warning_Unknown");
    try {
        result = co_await PlayAd(_sdk, ad);
    } catch (const std::exception& error) {
        LogException(error);
    }
    _isAdPlaying = false;
    CallIfSet(callback, result);
}

bool BingoFyber::ReachedDailyMaximum() const {
    const ServiceMetric& metric = *BingoService::Metric;
    return metric.GetMetricCount(DayLastKey, DayCountKey, metric.GetMetricDay()) >= WatchAdDayMaximum;
}

bool BingoFyber::ReachedGameMaximum() const {
    const ServiceMetric& metric = *BingoService::Metric;
    return metric.GetMetricCount(GameLastKey, GameCountKey, metric.GetMetricCurrentMatch()) >=
           WatchAdGameMaximum;
}

void BingoFyber::ReportWatchedAd(int dayCountDelta, int gameCountDelta) {
    ServiceMetric& metric = *BingoService::Metric;
    if (dayCountDelta > 0)
        metric.SetMetricCount(DayLastKey, DayCountKey, metric.GetMetricDay(), dayCountDelta);
    if (gameCountDelta > 0)
        metric.SetMetricCount(GameLastKey, GameCountKey, metric.GetMetricCurrentMatch(), gameCountDelta);
}

void BingoFyber::SetWatchedToday(int count) {
    ServiceMetric& metric = *BingoService::Metric;
    const int today = metric.GetMetricDay();
    metric.SetMetricCount(DayLastKey, DayCountKey, today,
                          std::max(count, 0) - metric.GetMetricCount(DayLastKey, DayCountKey, today));
}

void BingoFyber::EnableCacheDownload(bool isEnabled) {
    using enum IAdvertSdk::Preloading;
    if (!IsAvailable() || (!isEnabled && !_isPrecachingStarted))
        return;
    const bool isStarted = std::exchange(_isPrecachingStarted, true);
    Guard([&] { _sdk.SetPreloading(!isStarted ? Start : isEnabled ? Resume : Pause); });
}

}  // namespace bingo
