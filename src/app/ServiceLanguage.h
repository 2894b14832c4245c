#pragma once
#include "app/settings/BingoPreferences.h"
#include "platform/system/Device.h"

namespace bingo {

// Chooses the player's language: that of the last time, at first that of the device.
class ServiceLanguage {
  public:
    static constexpr auto DefaultLocale = "en-US";
    ServiceLanguage(const Device& device, BingoPreferences& preferences)
        : _device(device), _preferences(preferences) {}

    std::string GetLocale();
    std::string GetSystemLocale() const;

  private:
    const Device& _device;
    BingoPreferences& _preferences;
};

}  // namespace bingo
