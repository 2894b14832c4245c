#pragma once
#include "app/CallHelper.h"
#include "platform/system/Device.h"

namespace bingo {

// Finds the player's approximate location by IP address.
class LocationInfoTracker {
  public:
    LocationInfoTracker(CallHelper& calls, const Device& device, std::string serviceUrl)
        : _calls(calls), _device(device), _serviceUrl(std::move(serviceUrl)) {}

    // If ignoreIfCached is true and a location is known, reports success without a new request.
    void FindLocation(bool ignoreIfCached);
    Event<bool> OnLocationUpdate;  // false if the search failed; the last location stays

    bool WaitingForResponse = false;
    Text LastCountryCode;  // absent until found
    float LastLatitude = 0;
    float LastLongitude = 0;

    struct LocationResponse {
        Text ip;
        Text country_code;
        Text country_name;
        Text region_code;
        Text region_name;
        Text city;
        Text zip_code;
        Text time_zone;
        double latitude = 0;
        double longitude = 0;
        std::int32_t metro_code = 0;
    };

  private:
    bool Read(const WebResponse& response);

    CallHelper& _calls;
    const Device& _device;
    const std::string _serviceUrl;
};

}  // namespace bingo
