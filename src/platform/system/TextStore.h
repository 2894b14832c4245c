#pragma once
#include <filesystem>
#include <memory>

#include "foundation/fields/Values.h"

namespace bingo {

class BackgroundFile;

// Texts by key, kept in one file. Preferences and credentials are built on it.
//
// Functions that change it return true once the whole change is saved. If writing fails, the reason is
// logged, the change lasts until the game ends, and the next change tries to write everything again.
class TextStore {
  public:
    enum class Readers { All, User };

    // An empty path keeps the texts in memory only. A damaged file is renamed, and counts as missing.
    explicit TextStore(std::filesystem::path file, Readers readers = Readers::All);

    // From now on a change returns as soon as it would survive a crash of the game, and another thread writes
    // it to disk. Does nothing for secrets (Readers::User).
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
    std::shared_ptr<BackgroundFile> _background;
    bool _isSaved = true;
};

}  // namespace bingo
