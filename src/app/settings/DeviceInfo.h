#pragma once
#include "app/settings/BingoPreferences.h"
#include "platform/system/Device.h"

namespace bingo {

// The id of this device in the services.
class DeviceInfoId {
  public:
    DeviceInfoId(const Device& device, BingoPreferences& preferences)
        : _device(device), _preferences(preferences) {}

    const std::string& Get();
    const std::string& Type() const { return _type; }  // the source of the id, once Get was called
    const Device& GetDevice() const { return _device; }

  private:
    void Find();

    const Device& _device;
    BingoPreferences& _preferences;
    std::string _id;
    std::string _type;
};

// A device is a tablet if it reports that it has no telephone.
struct DeviceInfoTablet {
    static constexpr auto TypePhone = "Phone";
    static constexpr auto TypeTablet = "Tablet";
    static constexpr auto TypeUnknown = "Unknown";  // never returned by Get
    static const char* Get(const Device& device) {
        return device.AndroidPhoneType == 0 ? TypeTablet : TypePhone;
    }
};

}  // namespace bingo
