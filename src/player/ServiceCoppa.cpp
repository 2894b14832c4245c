#include "player/ServiceCoppa.h"

#include "app/settings/BingoPreferences.h"
#include "app/settings/IConfigProvider.h"
#include "app/settings/SettingError.h"
#include "foundation/Calendar.h"
#include "online/clients/HealthcheckClient.h"
#include "player/ClientManager.h"

namespace bingo {
namespace {

// A preference. If it exists, it overrides the age.
constexpr auto VerdictKey = "account.isAgeRestricted";

int ReadThreshold(const IConfigProvider& config) {
    const std::string text = config.Query("coppa.AgeThreshold", "");
    const std::optional<int> threshold = text.empty() ? 0 : FromText<int>(text);
    if (!threshold)  // an invalid one must not turn the limit off, as a missing one does
        throw SettingError("configuration: coppa.AgeThreshold is \"" + text + "\", expected a number");
    return *threshold;
}

}  // namespace

bool ServiceCoppa::IsEnabled() const {
    return _config.Query("coppa.Enabled", "") == "true";
}

int ServiceCoppa::CurrentYear() const {
    return int(ToCalendarDay(_clock.ServerNow()).year());
}

void ServiceCoppa::Init() {
    const bool isEnabled = IsEnabled();
    if (_isInitialized || (isEnabled && !_accounts.HealthcheckClient.Healthcheck()))
        return;

    // The age popup comes first, so there is a birth year. Without one, the player would count as an adult.
    _reportedBirthYear = isEnabled ? _preferences.Get<int>(BirthYearKey) : 0;
    _reportedAge = isEnabled ? CurrentYear() - _reportedBirthYear : 0;
    _ageThreshold = isEnabled ? ReadThreshold(_config) : 0;
    _isAgeRestricted = isEnabled && _preferences.Get<bool>(VerdictKey, _reportedAge <= _ageThreshold);
    if (_preferences.Has(VerdictKey))
        _preferences.Set(VerdictKey, _isAgeRestricted);
    _isInitialized = true;
}

}  // namespace bingo
