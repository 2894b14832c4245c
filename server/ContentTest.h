#pragma once
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "server/ServerContent.h"

namespace bingo {

// An editable copy of the shipped files that ServerContent reads.
class EditedContent {
  public:
    EditedContent() {
        using enum std::filesystem::copy_options;
        for (const std::string part : {"services", "tuning", "events"})
            std::filesystem::copy(SOURCE_DIR "/content/" + part, Folder / part.c_str(),
                                  recursive | copy_symlinks);  // even those of Emacs, which lead nowhere
    }
    void Replace(const char* file, const std::string& old, const std::string& fresh) const {
        std::string text = ReadFile(Folder / file).value();
        WriteFile(Folder / file, text.replace(text.find(old), old.size(), fresh));
    }
    ServerContent Read() const { return ServerContent(Folder.Path()); }

    const ThrowAwayFolder Folder;
};

}  // namespace bingo
