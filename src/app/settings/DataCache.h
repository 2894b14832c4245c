#pragma once
#include <filesystem>
#include <optional>

#include "app/settings/BingoPreferences.h"

namespace bingo {

// A cache of downloaded bytes, with a version per entry.
class DataCache {
  public:
    static constexpr int VERSION_INVALID = 0;  // the version of a missing entry
    DataCache(BingoPreferences& preferences, std::filesystem::path folder)
        : _preferences(preferences), _folder(std::move(folder)) {}

    int GetVersion(const std::string& key) const;
    bool HasData(const std::string& key) const;
    std::optional<std::string> GetData(const std::string& key) const;

    // Returns false, and removes the entry, if writing fails or the version is invalid.
    bool SetData(const std::string& key, std::string_view bytes, int version);
    void ClearData(const std::string& key);
    void Validate(const std::string& key);  // removes what is left if the file or its version is missing

  private:
    std::filesystem::path FileOf(const std::string& key) const { return _folder / (key + ".data"); }

    BingoPreferences& _preferences;
    std::filesystem::path _folder;
};

}  // namespace bingo
