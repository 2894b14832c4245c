#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace bingo {

// A folder for saved data: the temporary one, unless changed. Persistors don't use it by themselves.
struct PersistencePaths {
    static std::filesystem::path& persistentDataPath() {
        static std::filesystem::path path = std::filesystem::temp_directory_path();
        return path;
    }
};

// A store of bytes by key. Keys may hold any bytes, but must not be empty.
class IRawPersistor {
  public:
    virtual ~IRawPersistor() = default;
    virtual void Save(std::string_view key, std::string_view bytes) = 0;
    virtual std::optional<std::string> Load(std::string_view key) const = 0;
    virtual void Remove(std::string_view key) = 0;  // does nothing if the key is missing
};

// A store in memory, for tests.
class InMemoryPersistor : public IRawPersistor {
  public:
    void Save(std::string_view key, std::string_view bytes) override;
    std::optional<std::string> Load(std::string_view key) const override;
    void Remove(std::string_view key) override;

    std::map<std::string, std::string, std::less<>> Storage;
};

// A store with a file for each key, spread over subfolders. A save replaces a file completely or not at all.
class DirectoryPersistor : public IRawPersistor {
  public:
    // Creates the folder, and removes what killed runs have left there.
    explicit DirectoryPersistor(std::filesystem::path directory);

    void Save(std::string_view key, std::string_view bytes) override;
    std::optional<std::string> Load(std::string_view key) const override;  // nothing if reading fails, too
    void Remove(std::string_view key) override;

    bool HasKey(std::string_view key) const;
    std::int64_t GetFileSize(std::string_view key) const;  // -1 if unknown
    bool HasFreeSpace(std::int64_t amount) const;          // true if more than `amount` bytes are free

  private:
    std::filesystem::path GetFileNameForKey(std::string_view key) const;
    std::filesystem::path _directory;
};

// Texts by name, in a subfolder of the folder for persistent data.
class FilePrefs {
  public:
    explicit FilePrefs(const std::filesystem::path& persistentDataFolder);

    void SetString(std::string_view key, std::string_view value);
    std::string GetString(std::string_view key) const;  // throws if missing: check HasKey first
    bool HasKey(std::string_view key) const;
    void DeleteKey(std::string_view key);

  private:
    DirectoryPersistor _files;
};

// A store of bytes as texts in FilePrefs.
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
