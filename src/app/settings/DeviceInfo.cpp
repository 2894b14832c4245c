#include "app/settings/DeviceInfo.h"

#include "foundation/saving/Bytes.h"

namespace bingo {
namespace {

constexpr const char* PreferenceKey = "zarn.device_unique_identifier";

std::string RandomGuid() {
    std::string bytes = RandomBytes(16);
    bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40);  // these bits mark a random GUID
    bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80);

    std::string guid = ToHexString(bytes);
    for (const int place : {8, 13, 18, 23})
        guid.insert(place, "-");
    return guid;
}

}  // namespace

const std::string& DeviceInfoId::Get() {
    if (_id.empty())
        Find();
    return _id;
}

void DeviceInfoId::Find() {
    if (const auto& advertising = _device.AndroidAdvertisingId) {
        // Players who limit tracking get an id of our own, not the device's other one.
        if (!advertising->IsTrackingLimited) {
            _id = advertising->Id;
            _type = "Android.AdvertisingId";
        }
    } else if (_device.AndroidSecureId) {
        _id = *_device.AndroidSecureId;
        _type = "Android.android_id";
    }
    if (!_id.empty())
        return;

    _type = "Zarn.guid";
    _id = _preferences.Get<Text>(PreferenceKey);
    if (!_id.empty())
        return;
    _id = RandomGuid();
    _preferences.Set(PreferenceKey, _id);
}

}  // namespace bingo
