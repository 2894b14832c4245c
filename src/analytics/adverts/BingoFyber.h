#pragma once
#include <optional>

#include "analytics/adverts/IAdProvider.h"
#include "app/scene/IService.h"
#include "foundation/Listening.h"
#include "foundation/Routine.h"

namespace bingo {

class IAdvertSdk;
class IConfigProvider;
class RoutineRunner;
class ServiceCoppa;

// Rewarded adverts. Granting the reward is up to the caller:
//
//     if (co_await BingoService::Fyber->BeginAdWatchFlow())
//         …
class BingoFyber : public IService, public IAdProvider {
  public:
    BingoFyber(const IConfigProvider& config, RoutineRunner& async, const ServiceCoppa& ageCheck,
               IAdvertSdk& sdk);

    void Init() override;  // call it after each login
    void Deinit() override { _listening.End(); }
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override;

    // Finds an advert and shows it. Returns true if it was watched to the end; otherwise shows a message and
    // returns false. There is no message if the service isn't available or another advert is being watched.
    Routine<bool> BeginAdWatchFlow();

    bool ReachedDailyMaximum() const;
    bool ReachedGameMaximum() const;
    void ReportWatchedAd(int dayCountDelta, int gameCountDelta);
    void SetWatchedToday(int count);  // the count of the services for this account, on all devices
    int WatchAdDayMaximum = 0;
    int WatchAdGameMaximum = 0;
    static constexpr auto DayLastKey = "WatchAd_DayLast", DayCountKey = "WatchAd_DayCount";
    static constexpr auto GameLastKey = "WatchAd_GameLast", GameCountKey = "WatchAd_GameCount";

    void EnableCacheDownload(bool isEnabled);  // off during a match

    bool IsAdPlaying() const override { return _isAdPlaying; }
    bool IsAdMediating() const override { return _isAdMediating; }
    bool IsAdAvailable() const override { return _ad.has_value(); }
    void Mediate(OnMediated callback = {}) override;
    void Play(OnResult callback) override;

  private:
    void StartSdk(const std::string& appId, const std::string& userId);
    Routine<> DoMediate(OnMediated callback);
    Routine<> DoPlay(std::string ad, OnResult callback);
    void HandlePluginNativeException(const std::string& message);

    const IConfigProvider& _config;
    RoutineRunner& _async;
    const ServiceCoppa& _ageCheck;
    IAdvertSdk& _sdk;

    std::string _userId;
    std::optional<std::string> _ad;  // the advert that is ready
    bool _isInitialized = false;
    bool _isAdPlaying = false;
    bool _isAdMediating = false;
    bool _isPrecachingStarted = false;
    Listening _listening;
};

}  // namespace bingo
