#include "app/settings/DataCache.h"

#include "foundation/Log.h"
#include "foundation/saving/Files.h"

namespace bingo {
namespace {

std::string VersionKey(const std::string& key) {
    return key + ".version";
}

}  // namespace

int DataCache::GetVersion(const std::string& key) const {
    return _preferences.Get(VersionKey(key), VERSION_INVALID);
}

bool DataCache::HasData(const std::string& key) const {
    std::error_code failure;
    return GetVersion(key) != VERSION_INVALID && std::filesystem::is_regular_file(FileOf(key), failure);
}

std::optional<std::string> DataCache::GetData(const std::string& key) const {
    try {
        return key.empty() ? std::nullopt : ReadFile(FileOf(key));
    } catch (const std::exception& error) {
        LogWarning(error.what());
        return std::nullopt;
    }
}

bool DataCache::SetData(const std::string& key, std::string_view bytes, int version) {
    try {
        ClearData(key);  // so that a crash can't leave the old version on the new bytes
        if (key.empty() || version == VERSION_INVALID)
            return false;
        WriteFile(FileOf(key), bytes);
    } catch (const std::exception& error) {
        LogWarning(std::string("Not cached: ") + error.what());
        return false;
    }
    _preferences.Set(VersionKey(key), version);
    return true;
}

void DataCache::ClearData(const std::string& key) {
    _preferences.Unset(VersionKey(key));
    std::filesystem::remove(FileOf(key));
}

void DataCache::Validate(const std::string& key) {
    if (!HasData(key))
        ClearData(key);
}

}  // namespace bingo
