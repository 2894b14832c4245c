#include "foundation/saving/Persistors.h"

#include <fmt/format.h>

#include <stdexcept>

#include "foundation/Log.h"
#include "foundation/saving/Bytes.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/Hash.h"

namespace bingo {
namespace {

std::string NotEmpty(std::string_view key) {
    if (key.empty())
        throw std::out_of_range("The key is empty.");
    return std::string(key);
}

// Removes unfinished files and empty folders, left by a killed run. Ignores errors, as remains do no harm.
void RemoveRemains(const std::filesystem::path& folder) {
    std::error_code refused;
    for (const auto& entry : std::filesystem::directory_iterator(folder, refused)) {
        if (entry.symlink_status(refused).type() == std::filesystem::file_type::directory)
            RemoveRemains(entry.path());
        else if (entry.path().extension() != ".tmp")
            continue;
        std::filesystem::remove(entry.path(), refused);
    }
}

}  // namespace

void InMemoryPersistor::Save(std::string_view key, std::string_view bytes) {
    Storage[NotEmpty(key)] = bytes;
}

std::optional<std::string> InMemoryPersistor::Load(std::string_view key) const {
    const auto entry = Storage.find(NotEmpty(key));
    if (entry == Storage.end())
        return std::nullopt;
    return entry->second;
}

void InMemoryPersistor::Remove(std::string_view key) {
    Storage.erase(NotEmpty(key));
}

DirectoryPersistor::DirectoryPersistor(std::filesystem::path directory) : _directory(std::move(directory)) {
    std::filesystem::create_directories(_directory);
    RemoveRemains(_directory);
}

void DirectoryPersistor::Save(std::string_view key, std::string_view bytes) {
    WriteFile(GetFileNameForKey(key), bytes);
}

std::optional<std::string> DirectoryPersistor::Load(std::string_view key) const {
    try {
        return ReadFile(GetFileNameForKey(key));
    } catch (const std::exception& error) {
        LogWarning(fmt::format("{}; going on as if nothing were saved", error.what()));
        return std::nullopt;
    }
}

void DirectoryPersistor::Remove(std::string_view key) {
    const std::filesystem::path file = GetFileNameForKey(key);
    std::filesystem::remove(file);
    std::error_code refused;  // set if the folder contains other files
    std::filesystem::remove(file.parent_path(), refused);
}

bool DirectoryPersistor::HasKey(std::string_view key) const {
    return std::filesystem::exists(GetFileNameForKey(key));
}

std::int64_t DirectoryPersistor::GetFileSize(std::string_view key) const {
    try {
        return static_cast<std::int64_t>(std::filesystem::file_size(GetFileNameForKey(key)));
    } catch (const std::exception&) {
        return -1;
    }
}

bool DirectoryPersistor::HasFreeSpace(std::int64_t amount) const {
    return static_cast<std::int64_t>(std::filesystem::space(_directory).available) > amount;
}

std::filesystem::path DirectoryPersistor::GetFileNameForKey(std::string_view key) const {
    return _directory / fmt::format("{:02X}", XxHashEx::Hash(key) % 255) / ToEncodedString(key);
}

FilePrefs::FilePrefs(const std::filesystem::path& persistentDataFolder)
    : _files(persistentDataFolder / "FakeHostPrefs") {}

void FilePrefs::SetString(std::string_view key, std::string_view value) {
    _files.Save(key, value);
}

std::string FilePrefs::GetString(std::string_view key) const {
    std::optional<std::string> value = _files.Load(key);
    if (!value)
        throw std::invalid_argument(fmt::format("There is no preference \"{}\".", key));
    return *std::move(value);
}

bool FilePrefs::HasKey(std::string_view key) const {
    return _files.HasKey(key);
}

void FilePrefs::DeleteKey(std::string_view key) {
    _files.Remove(key);
}

void FilePrefsPersistor::Save(std::string_view key, std::string_view bytes) {
    _prefs.SetString(ToEncodedString(key), ToEncodedString(bytes));
}

std::optional<std::string> FilePrefsPersistor::Load(std::string_view key) const {
    const std::string name = ToEncodedString(key);
    if (!_prefs.HasKey(name))
        return std::nullopt;
    return FromEncodedString(_prefs.GetString(name));
}

void FilePrefsPersistor::Remove(std::string_view key) {
    _prefs.DeleteKey(ToEncodedString(key));
}

}  // namespace bingo
