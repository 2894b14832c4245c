#include "app/ServiceLanguage.h"

namespace bingo {

std::string ServiceLanguage::GetLocale() {
    if (!_preferences.Has("locale"))
        _preferences.Set("locale", GetSystemLocale());
    return _preferences.Get<Text>("locale");
}

std::string ServiceLanguage::GetSystemLocale() const {
    for (const auto& [device, locale] : Languages)
        if (_device.SystemLanguage == device)
            return locale;
    return DefaultLocale;
}

}  // namespace bingo
