#pragma once
#include <filesystem>
#include <memory>

#include "foundation/fields/Values.h"

namespace bingo {

class UnwaitedFile;

// Texts under keys, kept in one file. Preferences and credentials are made of it.
//
// What changes them returns true once the change is on disk, whole. When the disk refuses, a line in the log
// says why, the change holds until the game ends, and the next one tries to write all of it again.
class TextStore {
  public:
    enum class Readers { All, User };

    // No path keeps them in memory only. A damaged file is set aside, and the store begins empty.
    explicit TextStore(std::filesystem::path file, Readers readers = Readers::All);

    // From now on a change returns as soon as it would outlive a crash of the game, and another thread waits
    // for the disk. Not for secrets.
    void SaveInBackground();

    const std::string* Find(std::string_view key) const { return _texts.Find(key); }
    bool Set(std::string_view key, std::string text) { return SetAll({{key, std::move(text)}}); }
    bool SetAll(std::initializer_list<std::pair<std::string_view, std::string>> texts);  // in one write
    bool Delete(std::string_view key);
    bool DeleteAll();

  private:
    void Load();
    void LoadNotes();
    bool Save();

    std::filesystem::path _file;
    Readers _readers;
    Map<std::string, std::string> _texts;
    std::shared_ptr<UnwaitedFile> _background;
    bool _isSaved = true;
};

}  // namespace bingo
