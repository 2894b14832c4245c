#pragma once
#include "platform/system/TextStore.h"

namespace bingo {

// The player's settings and small saved state. Each value has one type; reading it as another gives the
// default. Functions that change a value return true once the change is saved: see TextStore.
class PreferenceStore {
  public:
    explicit PreferenceStore(std::filesystem::path file = {}) : _values(std::move(file)) {}
    void SaveInBackground() { _values.SaveInBackground(); }

    bool Has(std::string_view key) const { return _values.Find(key); }
    std::int32_t GetInt(std::string_view key, std::int32_t fallback = 0) const;
    float GetFloat(std::string_view key, float fallback = 0) const;
    Text GetText(std::string_view key, Text fallback = {}) const;

    bool SetInt(std::string_view key, std::int32_t value);
    bool SetFloat(std::string_view key, float value);
    bool SetText(std::string_view key, std::string_view value);
    bool Delete(std::string_view key) { return _values.Delete(key); }
    bool DeleteAll() { return _values.DeleteAll(); }

  private:
    TextStore _values;  // each with its type in front: "int 5"
};

}  // namespace bingo
