#pragma once
#include <filesystem>
#include <optional>

#include "app/settings/BingoPreferences.h"

namespace bingo {

// Bytes that can be fetched again, each entry with the version that it was fetched in.
class DataCache {
  public:
    static constexpr int VERSION_INVALID = 0;  // of an entry that is not there
    DataCache(BingoPreferences& preferences, std::filesystem::path folder)
        : _preferences(preferences), _folder(std::move(folder)) {}

    int GetVersion(const std::string& key) const;
    bool HasData(const std::string& key) const;
    std::optional<std::string> GetData(const std::string& key) const;

    // When it fails, as it does without a valid version, nothing is left of the entry.
    bool SetData(const std::string& key, std::string_view bytes, int version);
    void ClearData(const std::string& key);
    void Validate(const std::string& key);  // forgets the version of a file that is gone

  private:
    std::filesystem::path FileOf(const std::string& key) const { return _folder / (key + ".data"); }

    BingoPreferences& _preferences;
    std::filesystem::path _folder;
};

}  // namespace bingo
