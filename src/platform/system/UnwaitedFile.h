#pragma once
#include <filesystem>
#include <future>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

namespace bingo {

// A file of one line that is replaced again and again, while no frame waits for the disk. A new line is noted
// beside it at once, which outlives a crash of the game. Another thread then replaces the file, whole and
// flushed, and removes the notes. So a power cut can take back the last moment, and nothing else.
class UnwaitedFile {
  public:
    explicit UnwaitedFile(std::filesystem::path file) : _file(std::move(file)) {}
    ~UnwaitedFile();  // waits for the disk

    void Write(std::string line);  // throws when it can't be noted

    // What a run that was killed has left beside a file, the latest first. Any of them may be cut off.
    static std::vector<std::string> ReadNotes(const std::filesystem::path& file);
    static void RemoveNotes(const std::filesystem::path& file);  // for who has replaced it himself

  private:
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
