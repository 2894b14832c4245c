#include "online/request/LocationInfoTracker.h"

#include "foundation/fields/Convert.h"

namespace bingo {

FIELDS(LocationInfoTracker::LocationResponse, ip, country_code, country_name, region_code, region_name, city,
       zip_code, time_zone, latitude, longitude, metro_code)

void LocationInfoTracker::FindLocation(bool ignoreIfCached) {
    if (ignoreIfCached && !LastCountryCode.IsAbsent())
        return OnLocationUpdate.Raise(true);
    if (_device.GetReachability() == Reachability::NotReachable)
        return OnLocationUpdate.Raise(false);
    if (WaitingForResponse)
        return;

    WaitingForResponse = true;
    // Without an IP address in the path, the service looks up the sender's.
    _calls.Enqueue({.Url = _serviceUrl + "/json/"}, [this](const WebResponse& response, bool isError) {
        WaitingForResponse = false;
        OnLocationUpdate.Raise(!isError && response.Status < 400 && Read(response));
    });
}

bool LocationInfoTracker::Read(const WebResponse& response) {
    try {
        const auto location = FromJson<LocationResponse>(response.Body);
        if (location.country_code.IsAbsent())
            return false;
        LastCountryCode = location.country_code;
        LastLatitude = float(location.latitude);
        LastLongitude = float(location.longitude);
        return true;
    } catch (const std::exception& error) {
        LogWarning("Can't parse the player's location: " + std::string(error.what()));
        return false;
    }
}

}  // namespace bingo
