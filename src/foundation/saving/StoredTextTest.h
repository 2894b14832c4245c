#pragma once
#include <gtest/gtest.h>

#include "foundation/saving/Files.h"

namespace bingo {

// Compares a text with a file of the project. A failure gives the command that shows the diff.
inline void ExpectStoredText(const std::filesystem::path& path, const std::string& text) {
    const std::filesystem::path stored = SOURCE_DIR / path;
    if (ReadFile(stored).value_or("") == text)
        return;
    const std::filesystem::path now = BINARY_DIR / path.filename();
    WriteFile(now, text);
    ADD_FAILURE() << "It has changed. To see how:\ndiff " << stored.string() << " " << now.string();
}

}  // namespace bingo
