#include "platform/system/BackgroundFile.h"

#include <utility>

#include "foundation/Guard.h"
#include "foundation/saving/Files.h"
#include "foundation/text/StringTools.h"

namespace bingo {
namespace {

std::filesystem::path NotesOf(std::filesystem::path file) {
    return file += ".notes";
}

}  // namespace

BackgroundFile::~BackgroundFile() {
    if (_replacing.valid())
        _replacing.wait();
    LogFailure();
}

void BackgroundFile::Write(std::string line) {
    const std::lock_guard lock(_mutex);
    LogFailure();
    AppendFile(NotesOf(_file), '\n' + line);  // the newline comes first, since the last note may be cut off
    _next = std::move(line);
    if (!_isReplacing)
        _replacing = std::async(std::launch::async, [this] { Replace(); });
    _isReplacing = true;
}

std::vector<std::string> BackgroundFile::ReadNotes(const std::filesystem::path& file) {
    std::string notes;
    Guard([&] { notes = ReadFile(NotesOf(file)).value_or(""); });
    const std::vector<std::string_view> lines = Split(notes, '\n');
    return {lines.rbegin(), lines.rend() - 1};
}

void BackgroundFile::RemoveNotes(const std::filesystem::path& file) {
    std::filesystem::remove(NotesOf(file));
}

// Writes the latest line to the file. If that fails, the notes stay.
void BackgroundFile::Replace() {
    std::unique_lock lock(_mutex);
    try {
        while (const std::optional<std::string> line = std::exchange(_next, {})) {
            lock.unlock();
            WriteFile(_file, *line);
            lock.lock();
        }
        RemoveNotes(_file);
    } catch (const std::exception& error) {
        if (!lock)
            lock.lock();
        _failure = error.what();
    }
    _isReplacing = false;
}

// Logs a failure of the other thread, at the next change or at the end.
void BackgroundFile::LogFailure() {
    if (const std::optional<std::string> failure = std::exchange(_failure, {}))
        LogError("Not saved: " + *failure);
}

}  // namespace bingo
