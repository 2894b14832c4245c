#include "foundation/saving/Persistors.h"

#include <gtest/gtest.h>

#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"

using namespace bingo;
using namespace std::string_literals;
namespace fs = std::filesystem;

TEST(Persistors, StoreAnyBytesUnderAnyKey) {
    const ThrowAwayFolder folder;
    InMemoryPersistor memory;
    DirectoryPersistor directory(folder / "saves");
    FilePrefsPersistor prefs(folder.Path());
    for (IRawPersistor* persistor : std::initializer_list<IRawPersistor*>{&memory, &directory, &prefs}) {
        SCOPED_TRACE(typeid(*persistor).name());
        const std::string key = "\0 key/..\xFF"s;
        EXPECT_EQ(persistor->Load(key), std::nullopt);
        persistor->Save(key, "a long value\0"s);
        EXPECT_EQ(persistor->Load(key), "a long value\0"s);
        persistor->Save(key, "short");
        EXPECT_EQ(persistor->Load(key), "short");
        persistor->Save(key, "");
        EXPECT_EQ(persistor->Load(key), "");
        EXPECT_EQ(persistor->Load("\0 key"s), std::nullopt);
        persistor->Remove(key);
        persistor->Remove(key);
        EXPECT_EQ(persistor->Load(key), std::nullopt);
    }
    EXPECT_ANY_THROW(memory.Save("", "value"));
    EXPECT_ANY_THROW(directory.Save("", "value"));
}

TEST(FilePrefs, AreStoredInTheirOwnSubfolder) {
    const ThrowAwayFolder folder;
    FilePrefs prefs(folder.Path());
    prefs.SetString("abc", "value");
    EXPECT_EQ(ReadFile(folder / "FakeHostPrefs/EA/YWJj"), "value");
    EXPECT_THROW(prefs.GetString("other"), std::invalid_argument);
}

TEST(DirectoryPersistor, StoresKeysInSubfolders) {
    const ThrowAwayFolder folder;
    DirectoryPersistor persistor(folder.Path());
    persistor.Save("abc", "value");
    EXPECT_EQ(ReadFile(folder / "EA/YWJj"), "value");
    EXPECT_EQ(persistor.GetFileSize("abc"), 5);
    EXPECT_EQ(persistor.GetFileSize("other"), -1);

    persistor.Remove("abc");
    EXPECT_TRUE(fs::is_empty(folder.Path())) << "an empty subfolder is removed";
}

TEST(DirectoryPersistor, RemovesRemainsOfKilledRuns) {
    const ThrowAwayFolder folder;
    WriteFile(folder / "EA/YWJj", "value");
    WriteFile(folder / "EA/YWJj.tmp", "val");
    WriteFile(folder / "10/Zzz.tmp", "");
    fs::create_directories(folder / "20/30");

    const DirectoryPersistor persistor(folder.Path());
    EXPECT_EQ(persistor.Load("abc"), "value");
    EXPECT_EQ(ListFiles(folder / "EA").size(), 1u);
    EXPECT_FALSE(fs::exists(folder / "10"));
    EXPECT_FALSE(fs::exists(folder / "20"));
}

TEST(DirectoryPersistor, LogsWhyReadingFails) {
    const ThrowAwayFolder folder;
    DirectoryPersistor persistor(folder.Path());
    fs::create_directories(folder / "EA/YWJj/x");
    const LogTest log;
    EXPECT_EQ(persistor.Load("abc"), std::nullopt);
    ASSERT_EQ(log.Texts.size(), 1u);
    EXPECT_NE(log.Texts[0].find("EA/YWJj: Is a directory"), std::string::npos) << log.Texts[0];
}
