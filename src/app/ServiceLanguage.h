#pragma once
#include "app/settings/BingoPreferences.h"
#include "platform/system/Device.h"

namespace bingo {

// The player's language: the saved one, or the device's on the first start.
class ServiceLanguage {
  public:
    static constexpr auto DefaultLocale = "en-US";  // on devices in other languages

    struct Language {
        const char* Device;
        const char* Locale;
    };
    static constexpr Language Languages[] = {{"en", DefaultLocale}, {"fr", "fr-CA"}, {"es", "es-MX"}};

    ServiceLanguage(const Device& device, BingoPreferences& preferences)
        : _device(device), _preferences(preferences) {}

    std::string GetLocale();
    std::string GetSystemLocale() const;

  private:
    const Device& _device;
    BingoPreferences& _preferences;
};

}  // namespace bingo
