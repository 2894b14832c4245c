#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace bingo {

// Functions for whole files. Errors throw with the path and the reason. To delete a file use
// std::filesystem::remove, which also accepts a missing one.

std::optional<std::string> ReadFile(const std::filesystem::path& file);  // nothing if the file is missing

// Replaces the file completely or not at all, by renaming a flushed .tmp file. Creates missing folders.
void WriteFile(const std::filesystem::path& file, std::string_view bytes);
void WritePrivateFile(const std::filesystem::path& file, std::string_view bytes);  // with mode 0600

// Adds bytes to the end of a file. They survive a crash of the game, but maybe not of the machine.
void AppendFile(const std::filesystem::path& file, std::string_view bytes);

// Returns the files directly in the folder, sorted by name. Empty if the folder doesn't exist.
std::vector<std::filesystem::path> ListFiles(const std::filesystem::path& folder);

// A lock that keeps a folder for one game until it ends or is killed, since two would overwrite each other's
// data. Throws only if another game holds it. If the folder can't be written, later writes report that.
class FolderLock {
  public:
    explicit FolderLock(const std::filesystem::path& folder);
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

  private:
    int _descriptor;
};

}  // namespace bingo
