#pragma once
#include "app/scene/IService.h"

namespace bingo {

class BingoPreferences;
class ClientManager;
class Clock;
class IConfigProvider;

// Decides once, at the start, whether the player is a child. Children get no social features, adverts or
// analytics; errors and facts about the device are still reported.
class ServiceCoppa : public IService {
  public:
    static constexpr auto BirthYearKey = "account.reportedBirthYear";  // a preference, set by the age popup

    ServiceCoppa(const IConfigProvider& config, BingoPreferences& preferences, const ClientManager& accounts,
                 const Clock& clock)
        : _config(config), _preferences(preferences), _accounts(accounts), _clock(clock) {}

    bool IsEnabled() const;  // whether the age is asked for at all
    int CurrentYear() const;

    void Init() override;  // if the age is asked for, does nothing before the health check has a response
    void Deinit() override { _isInitialized = false; }
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override { return _isInitialized; }

    bool IsAgeRestricted() const { return _isAgeRestricted; }
    int ReportedBirthYear() const { return _reportedBirthYear; }  // 0 if unknown
    int ReportedAge() const { return _reportedAge; }
    int AgeThreshold() const { return _ageThreshold; }  // the highest age of a child

  private:
    const IConfigProvider& _config;
    BingoPreferences& _preferences;
    const ClientManager& _accounts;
    const Clock& _clock;

    bool _isInitialized = false;
    bool _isAgeRestricted = false;
    int _reportedBirthYear = 0;
    int _reportedAge = 0;
    int _ageThreshold = 0;
};

}  // namespace bingo
