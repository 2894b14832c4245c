#include "app/ServiceLanguage.h"

namespace bingo {

std::string ServiceLanguage::GetLocale() {
    if (!_preferences.Has("locale"))
        _preferences.Set("locale", GetSystemLocale());
    return _preferences.Get<Text>("locale");
}

std::string ServiceLanguage::GetSystemLocale() const {
    if (_device.SystemLanguage == "fr")
        return "fr-CA";
    if (_device.SystemLanguage == "es")
        return "es-MX";
    return DefaultLocale;
}

}  // namespace bingo
