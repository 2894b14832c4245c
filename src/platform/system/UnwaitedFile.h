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

// A file of one line that is replaced again and again, while no frame waits for the disk. A new line is noted
// beside it at once, which outlives a crash of the game. Another thread then replaces the file, whole and
// flushed, and removes the notes. So a power cut can take back the last moment, and nothing else.
class UnwaitedFile {
  public:
    explicit UnwaitedFile(std::filesystem::path file) : _file(std::move(file)) {}
    ~UnwaitedFile();  // waits for the disk

    void Write(std::string line);  // throws when it can't be noted

    // What a run that was killed has noted last: it is later than the file.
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
    static void RemoveNotes(const std::filesystem::path& file);  // for whoever has replaced it himself

  private:
    static std::vector<std::string> ReadNotes(const std::filesystem::path& file);  // the latest first
    void Replace();
    void TellFailure();

    const std::filesystem::path _file;
    std::mutex _mutex;                 // for the notes, and these three
    std::optional<std::string> _next;  // that is noted, and not yet on its way
    std::optional<std::string> _failure;
    bool _isReplacing = false;
    std::future<void> _replacing;
};

}  // namespace bingo
