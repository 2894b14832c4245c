#pragma once
#include <filesystem>
#include <optional>

#include "app/BingoPreferences.h"

namespace bingo {

// Bytes that can be fetched again, each entry with the version that it was fetched in.
class DataCache {
  public:
    DataCache(BingoPreferences& preferences, std::filesystem::path folder)
        : _preferences(preferences), _folder(std::move(folder)) {}

    int GetVersion(const std::string& key) const;  // 0: there is none
    bool HasData(const std::string& key) const;
    std::optional<std::string> GetData(const std::string& key) const;

    // The version can't be 0. When it fails, nothing is left of the entry.
    bool SetData(const std::string& key, std::string_view bytes, int version);
    void ClearData(const std::string& key);
    void Validate(const std::string& key);  // forgets the version of a file that is gone

  private:
    std::filesystem::path FileOf(const std::string& key) const { return _folder / (key + ".data"); }

    BingoPreferences& _preferences;
    std::filesystem::path _folder;
};

}  // namespace bingo
