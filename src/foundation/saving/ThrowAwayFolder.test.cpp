#include "foundation/saving/ThrowAwayFolder.h"

#include <gtest/gtest.h>

#include "foundation/saving/Files.h"

namespace bingo {

TEST(ThrowAwayFolder, IsDeletedWithAllThatItHolds) {
    std::filesystem::path path;
    {
        const ThrowAwayFolder folder;
        path = folder.Path();
        WriteFile(folder / "saves/EA/YWJj", "value");
    }
    EXPECT_FALSE(std::filesystem::exists(path));
}

}  // namespace bingo
