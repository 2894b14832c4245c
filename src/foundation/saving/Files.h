#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace bingo {

// Whole files. Each of these throws with the path and the reason when it fails. To delete one there is
// std::filesystem::remove, which doesn't mind a missing one either.

std::optional<std::string> ReadFile(const std::filesystem::path& file);  // none when there is none

// Replaces the file whole or not at all: written beside it under a name that ends in .tmp, flushed, renamed.
// Makes the folders that are missing.
void WriteFile(const std::filesystem::path& file, std::string_view bytes);
void WritePrivateFile(const std::filesystem::path& file, std::string_view bytes);  // for the user's eyes only

// What was appended outlives a crash of the game.
void AppendFile(const std::filesystem::path& file, std::string_view bytes);

// Those that lie directly in the folder, by name. None when there is no such folder.
std::vector<std::filesystem::path> ListFiles(const std::filesystem::path& folder);

// Keeps a folder for one game, until it ends or is killed: two would overwrite what the other has saved.
// Throws only when another one has it. A folder that can't be written is for those to report who write there.
class FolderLock {
  public:
    explicit FolderLock(const std::filesystem::path& folder);
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

  private:
    int _descriptor;
};

}  // namespace bingo
