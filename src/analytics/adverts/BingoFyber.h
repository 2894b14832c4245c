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

// Rewarded adverts. The reward is the business of whoever asks:
//
//     if (co_await BingoService::Fyber->BeginAdWatchFlow())
//         co_await ClaimReward();
class BingoFyber : public IService, public IAdProvider {
  public:
    BingoFyber(const IConfigProvider& config, RoutineRunner& async, const ServiceCoppa& ageCheck,
               IAdvertSdk& sdk);

    void Init() override;  // after each login
    void Deinit() override { _listening.End(); }
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override;

    // Finds an advert, shows it, and tells the player when that fails. True when he has watched it to its
    // end. False, with nothing shown, while the service is not available or another one is being watched.
    Routine<bool> BeginAdWatchFlow();

    bool ReachedDailyMaximum() const;
    bool ReachedGameMaximum() const;
    void ReportWatchedAd(int dayCountDelta, int gameCountDelta);
    void SetWatchedToday(int count);  // as the services have counted for this account, on any device
    int WatchAdDayMaximum = 0;
    int WatchAdGameMaximum = 0;
    static constexpr auto DayLastKey = "WatchAd_DayLast", DayCountKey = "WatchAd_DayCount";
    static constexpr auto GameLastKey = "WatchAd_GameLast", GameCountKey = "WatchAd_GameCount";

    void EnableCacheDownload(bool isEnabled);  // a match has the network to itself

    bool IsAdPlaying() const override { return _isAdPlaying; }
    bool IsAdMediating() const override { return _isAdMediating; }
    bool IsAdAvailable() const override { return _ad.has_value(); }
    void Mediate(OnAnswer callback = {}) override;
    void Play(OnResult callback) override;

  private:
    void StartSdk(const std::string& appId, const std::string& userId);
    Routine<> DoMediate(OnAnswer callback);
    Routine<> DoPlay(std::string ad, OnResult callback);
    void HandlePluginNativeException(const std::string& message);

    const IConfigProvider& _config;
    RoutineRunner& _async;
    const ServiceCoppa& _ageCheck;
    IAdvertSdk& _sdk;

    std::string _userId;
    std::optional<std::string> _ad;  // that is ready
    bool _isInitialized = false;
    bool _isAdPlaying = false;
    bool _isAdMediating = false;
    bool _isPrecachingStarted = false;
    Listening _listening;
};

}  // namespace bingo
