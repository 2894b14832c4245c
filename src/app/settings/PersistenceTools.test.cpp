#include "app/settings/PersistenceTools.h"

#include <gtest/gtest.h>

#include "app/settings/DataCache.h"
#include "foundation/LogTest.h"
#include "foundation/saving/ThrowAwayFolder.h"

namespace bingo {

using namespace PersistenceTools;
using Scores = Map<std::string, int>;

TEST(PersistenceTools, DamagedFileIsDropped) {
    const ThrowAwayFolder folder;
    const LogTest log;
    const std::filesystem::path file = folder / "challenge.json";
    EXPECT_FALSE(TryLoadObject<Scores>(file));
    EXPECT_TRUE(log.Texts.empty());

    EXPECT_TRUE(TrySaveObject(file, Scores({{"bingo", 3}})));
    EXPECT_EQ(TryLoadObject<Scores>(file)->At("bingo"), 3);

    WriteFile(file, "{\"bingo\":");
    EXPECT_FALSE(TryLoadObject<Scores>(file));
    EXPECT_FALSE(std::filesystem::exists(file));
    EXPECT_EQ(log.Texts.size(), 1);
}

TEST(PersistenceTools, FailedSaveLeavesTheOldFile) {
    const ThrowAwayFolder folder;
    const LogTest log;
    const std::filesystem::path file = folder / "challenge.json";
    TrySaveObject(file, Scores({{"bingo", 3}}));
    std::filesystem::create_directories(folder / "challenge.json.tmp/full");  // blocks the temporary file
    EXPECT_FALSE(TrySaveObject(file, Scores({{"bingo", 4}})));
    EXPECT_EQ(TryLoadObject<Scores>(file)->At("bingo"), 3);
}

TEST(DataCache, KeepsBytesWithTheirVersion) {
    const ThrowAwayFolder folder;
    BingoPreferences preferences;
    DataCache cache(preferences, folder.Path());
    EXPECT_FALSE(cache.SetData("tips", "abc", 0));
    EXPECT_FALSE(cache.HasData("tips"));

    EXPECT_TRUE(cache.SetData("tips", "abc", 7));
    EXPECT_EQ(cache.GetVersion("tips"), 7);
    EXPECT_EQ(cache.GetData("tips"), "abc");

    std::filesystem::remove(folder / "tips.data");
    EXPECT_FALSE(cache.HasData("tips"));
    cache.Validate("tips");
    EXPECT_EQ(cache.GetVersion("tips"), 0);
    EXPECT_FALSE(cache.GetData("tips"));
}

}  // namespace bingo
