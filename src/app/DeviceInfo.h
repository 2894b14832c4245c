#pragma once
#include "app/BingoPreferences.h"
#include "platform/Device.h"

namespace bingo {

// The name under which the services know this device.
class DeviceInfoId {
  public:
    DeviceInfoId(const Device& device, BingoPreferences& preferences)
        : _device(device), _preferences(preferences) {}

    const std::string& Get();
    const std::string& Type() const { return _type; }  // where it came from, once Get was called

  private:
    void Find();

    const Device& _device;
    BingoPreferences& _preferences;
    std::string _id;
    std::string _type;
};

// "Tablet" for a device that has no telephone, else "Phone".
const char* DeviceInfoTablet(const Device& device);

}  // namespace bingo
