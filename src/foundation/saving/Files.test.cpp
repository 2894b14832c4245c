#include "foundation/saving/Files.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>

#include "foundation/saving/ThrowAwayFolder.h"

using namespace bingo;
using std::filesystem::path;

TEST(Files, AreReplacedCompletely) {
    const ThrowAwayFolder folder;
    const path file = folder / "new/save";
    EXPECT_EQ(ReadFile(file), std::nullopt);

    WriteFile(file, std::string("long\0 and binary", 16));
    EXPECT_EQ(ReadFile(file), std::string("long\0 and binary", 16));
    WriteFile(file, "short");
    EXPECT_EQ(ReadFile(file), "short");
    WriteFile(file, "");
    EXPECT_EQ(ReadFile(file), "");
    EXPECT_THAT(ListFiles(file.parent_path()), testing::ElementsAre(file)) << "a temporary file is left";
}

TEST(Files, AreReadCompletelyEvenInProc) {
    EXPECT_THAT(ReadFile("/proc/self/status"),  // whose size is given as 0
                testing::Optional(testing::AllOf(testing::StartsWith("Name:"), testing::EndsWith("\n"),
                                                 testing::HasSubstr("\nThreads:"))));
}

TEST(Files, KeepTheOldContentWhenTheDiskIsFull) {
    const ThrowAwayFolder folder;
    WriteFile(folder / "save", "old");

    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit full = {1 << 20, before.rlim_max};
    const auto onSignal = signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_THROW(WriteFile(folder / "save", std::string(2 << 20, 'x')), std::runtime_error);
    setrlimit(RLIMIT_FSIZE, &before);
    signal(SIGXFSZ, onSignal);

    EXPECT_EQ(ReadFile(folder / "save"), "old");
    EXPECT_EQ(ListFiles(folder.Path()).size(), 1u) << "a temporary file is left";
}

TEST(Files, OnlyTheUserCanReadPrivateFiles) {
    const ThrowAwayFolder folder;
    WriteFile(folder / "secret.tmp", "left by a run that was killed, and open to all");
    WritePrivateFile(folder / "secret", "sesame");
    EXPECT_EQ(ReadFile(folder / "secret"), "sesame");
    using std::filesystem::perms;
    EXPECT_EQ(std::filesystem::status(folder / "secret").permissions(),
              perms::owner_read | perms::owner_write);
}

TEST(Files, AppendKeepsTheOldContent) {
    const ThrowAwayFolder folder;
    AppendFile(folder / "new/log", "one\n");
    AppendFile(folder / "new/log", "two\n");
    EXPECT_EQ(ReadFile(folder / "new/log"), "one\ntwo\n");
}

TEST(Files, AreListedByNameWithoutFolders) {
    const ThrowAwayFolder folder;
    for (const char* const name : {"2", "b", "1", "a", "3", "c/d"})
        WriteFile(folder / name, "");
    EXPECT_THAT(ListFiles(folder.Path()),
                testing::ElementsAre(folder / "1", folder / "2", folder / "3", folder / "a", folder / "b"));
}

TEST(Files, ErrorsNameThePathAndReason) {
    const ThrowAwayFolder folder;
    std::filesystem::create_directories(folder / "taken/inside");
    const auto message = [&](auto act) -> std::string {
        try {
            act();
        } catch (const std::exception& error) {
            return error.what();
        }
        return "no error";
    };
    const path taken = folder / "taken";
    EXPECT_EQ(message([&] { ReadFile(taken); }), taken.string() + ": Is a directory");
    EXPECT_EQ(message([&] { AppendFile(taken, "x"); }), taken.string() + ": Is a directory");
    EXPECT_THAT(message([&] { WriteFile(taken, "x"); }), testing::HasSubstr(taken.string()));
    EXPECT_FALSE(std::filesystem::exists(folder / "taken.tmp"));
}

TEST(FolderLock, IsHeldByOneGameAtATime) {
    const ThrowAwayFolder folder;
    {
        const FolderLock first(folder / "new");
        EXPECT_THROW(FolderLock(folder / "new"), std::runtime_error);
        EXPECT_NO_THROW(FolderLock(folder / "other"));
    }
    EXPECT_NO_THROW(FolderLock(folder / "new"));
    EXPECT_NO_THROW(FolderLock("/dev/null/nowhere"));
}
