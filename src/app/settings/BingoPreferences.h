#pragma once
#include <concepts>

#include "platform/system/PreferenceStore.h"

namespace bingo {

// The player's settings and other small data. Without SaveInBackground, they are saved to disk before a
// setter returns:
//
//     preferences.Set("locale", "fr-CA");
//     preferences.Get<Text>("locale", "en-US");
//
// A value is a bool, an int, a float or a Text. A bool is kept as the int 1 or 0.
class BingoPreferences {
  public:
    explicit BingoPreferences(std::filesystem::path file = {}) : _store(std::move(file)) {}
    void SaveInBackground() { _store.SaveInBackground(); }  // from now on, so that no frame waits

    bool Has(std::string_view key) const { return _store.Has(key); }

    template <class T>
    T Get(std::string_view key, T fallback = {}) const {
        if constexpr (std::same_as<T, bool>)
            return _store.GetInt(key, fallback) != 0;
        else if constexpr (std::same_as<T, int>)
            return _store.GetInt(key, fallback);
        else if constexpr (std::same_as<T, float>)
            return _store.GetFloat(key, fallback);
        else
            return _store.GetText(key, std::move(fallback));
    }

    void Set(std::string_view key, std::same_as<bool> auto value) { _store.SetInt(key, value); }
    void Set(std::string_view key, int value) { _store.SetInt(key, value); }
    void Set(std::string_view key, float value) { _store.SetFloat(key, value); }
    void Set(std::string_view key, std::string_view value) { _store.SetText(key, value); }

    bool Unset(std::string_view key) { return Has(key) && _store.Delete(key); }
    void Reset() { _store.DeleteAll(); }

  private:
    PreferenceStore _store;
};

}  // namespace bingo
