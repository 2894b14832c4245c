#pragma once
#include <filesystem>
#include <future>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "foundation/Log.h"
#include "foundation/fields/Convert.h"

namespace bingo {

// A file of one line that is replaced often, without making a frame wait for the disk. A new line is first
// added to a file of notes, which survives a crash of the game. Another thread then writes the file,
// flushes it and removes the notes. So a power cut can undo only the last moment.
class BackgroundFile {
  public:
    explicit BackgroundFile(std::filesystem::path file) : _file(std::move(file)) {}
    ~BackgroundFile();  // waits for the disk

    void Write(std::string line);  // throws if the note can't be written

    // Returns the last intact note, which takes precedence over the file. Notes are left if the game was
    // killed, or couldn't replace the file.
    template <class T>
    static std::optional<T> ReadNote(const std::filesystem::path& file) {
        for (const std::string& note : ReadNotes(file))
            try {
                return FromJson<T>(note);
            } catch (const std::exception&) {
                LogWarning("A change of " + file.string() + " was cut off");
            }
        return std::nullopt;
    }
    // Deletes the notes. Call this after replacing or deleting the file in another way.
    static void RemoveNotes(const std::filesystem::path& file);

  private:
    static std::vector<std::string> ReadNotes(const std::filesystem::path& file);  // latest first
    void Replace();
    void LogFailure();

    const std::filesystem::path _file;
    std::mutex _mutex;                 // for the notes and the next three members
    std::optional<std::string> _next;  // noted, but not yet being written
    std::optional<std::string> _failure;
    bool _isReplacing = false;
    std::future<void> _replacing;
};

}  // namespace bingo
