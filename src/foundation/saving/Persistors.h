#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace bingo {

// A folder for callers that have none of their own to give a persistor. The game uses the device's.
struct PersistencePaths {
    static std::filesystem::path& persistentDataPath() {
        static std::filesystem::path path = std::filesystem::temp_directory_path();
        return path;
    }
};

// Keeps bytes under keys of bytes. An empty key is an error.
class IRawPersistor {
  public:
    virtual ~IRawPersistor() = default;
    virtual void Save(std::string_view key, std::string_view bytes) = 0;
    virtual std::optional<std::string> Load(std::string_view key) const = 0;
    virtual void Remove(std::string_view key) = 0;  // does nothing when there is none
};

// For tests: keeps them as long as it lives.
class InMemoryPersistor : public IRawPersistor {
  public:
    void Save(std::string_view key, std::string_view bytes) override;
    std::optional<std::string> Load(std::string_view key) const override;
    void Remove(std::string_view key) override;

    std::map<std::string, std::string, std::less<>> Storage;
};

// A file for each key, spread over subfolders. A save replaces it whole or not at all.
class DirectoryPersistor : public IRawPersistor {
  public:
    // Makes the folder, and clears it of what killed runs left behind.
    explicit DirectoryPersistor(std::filesystem::path directory);

    void Save(std::string_view key, std::string_view bytes) override;
    std::optional<std::string> Load(std::string_view key) const override;  // none when reading fails, too
    void Remove(std::string_view key) override;

    bool HasKey(std::string_view key) const;
    std::int64_t GetFileSize(std::string_view key) const;  // -1 when it can't be told
    bool HasFreeSpace(std::int64_t amount) const;          // for more than the amount

  private:
    std::filesystem::path GetFileNameForKey(std::string_view key) const;
    std::filesystem::path _directory;
};

// Texts under names, in a folder of their own below that for persistent data.
class FilePrefs {
  public:
    explicit FilePrefs(const std::filesystem::path& persistentDataFolder);

    void SetString(std::string_view key, std::string_view value);
    std::string GetString(std::string_view key) const;  // throws when there is none: ask HasKey
    bool HasKey(std::string_view key) const;
    void DeleteKey(std::string_view key);

  private:
    DirectoryPersistor _files;
};

// Keeps the bytes as texts among the FilePrefs.
class FilePrefsPersistor : public IRawPersistor {
  public:
    explicit FilePrefsPersistor(const std::filesystem::path& persistentDataFolder)
        : _prefs(persistentDataFolder) {}
    void Save(std::string_view key, std::string_view bytes) override;
    std::optional<std::string> Load(std::string_view key) const override;
    void Remove(std::string_view key) override;

  private:
    FilePrefs _prefs;
};

}  // namespace bingo
