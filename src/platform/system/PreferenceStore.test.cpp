#include "platform/system/PreferenceStore.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "platform/system/CredentialStore.h"

namespace bingo {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(PreferenceStore, KeepsValuesBetweenRuns) {
    const ThrowAwayFolder folder;
    const auto file = folder / "preferences.json";
    const std::string odd("a \"quote\"\n\0 and ü", 18);
    {
        PreferenceStore store(file);
        EXPECT_TRUE(store.SetInt("tickets", -2147483647 - 1));
        EXPECT_TRUE(store.SetFloat("third", 1.0F / 3));
        EXPECT_TRUE(store.SetText("odd", odd));
        EXPECT_TRUE(store.SetText("empty", ""));
        EXPECT_TRUE(store.SetInt("gone", 1));
        EXPECT_TRUE(store.Delete("gone"));
    }
    PreferenceStore store(file);
    EXPECT_EQ(store.GetInt("tickets"), -2147483647 - 1);
    EXPECT_EQ(store.GetFloat("third"), 1.0F / 3);
    EXPECT_EQ(store.GetText("odd"), odd);
    EXPECT_FALSE(store.GetText("empty", "missing").IsAbsent());
    EXPECT_FALSE(store.Has("gone"));
    EXPECT_TRUE(store.GetText("gone").IsAbsent());
    EXPECT_EQ(store.GetInt("odd", 7), 7) << "a text isn't a number";

    EXPECT_TRUE(store.DeleteAll());
    EXPECT_FALSE(PreferenceStore(file).Has("tickets"));
}

TEST(CredentialStore, OnlyTheUserCanReadTheFile) {
    const ThrowAwayFolder folder;
    EXPECT_TRUE(CredentialStore(folder / "credentials.json").Set("account.secret", "sesame"));
    EXPECT_EQ(*CredentialStore(folder / "credentials.json").Find("account.secret"), "sesame");
    using std::filesystem::perms;
    EXPECT_EQ(std::filesystem::status(folder / "credentials.json").permissions(),
              perms::owner_read | perms::owner_write);
    EXPECT_TRUE(CredentialStore().Set("account.secret", "in memory only"));
}

TEST(PreferenceStore, SetsADamagedFileAside) {
    const ThrowAwayFolder folder;
    const auto file = folder / "preferences.json";
    WriteFile(file, R"({"tickets":"int 5","loc)");
    LogTest log;
    PreferenceStore store(file);
    EXPECT_THAT(log.Texts, ElementsAre(HasSubstr("kept as preferences.json.damaged")));
    EXPECT_FALSE(store.Has("tickets"));
    EXPECT_TRUE(store.SetInt("tickets", 6));
    EXPECT_EQ(PreferenceStore(file).GetInt("tickets"), 6);
    EXPECT_EQ(ReadFile(folder / "preferences.json.damaged"), R"({"tickets":"int 5","loc)");
}

TEST(PreferenceStore, RetriesAfterAFailedWrite) {
    const ThrowAwayFolder folder;
    WriteFile(folder / "blocked", "a file where the folder should be");
    LogTest log;
    PreferenceStore store(folder / "blocked/preferences.json");
    EXPECT_FALSE(store.SetInt("tickets", 5));
    EXPECT_EQ(store.GetInt("tickets"), 5) << "the value is still used";
    EXPECT_THAT(log.Texts, ElementsAre(HasSubstr("Not saved")));

    std::filesystem::remove(folder / "blocked");
    EXPECT_TRUE(store.SetInt("tickets", 5));
    EXPECT_EQ(PreferenceStore(folder / "blocked/preferences.json").GetInt("tickets"), 5);
}

// A folder named like the temporary file blocks the replacement, as if the game had been killed before it.
TEST(PreferenceStore, BackgroundSavesSurviveAKill) {
    const ThrowAwayFolder folder;
    const auto file = folder / "preferences";
    const auto play = [&](int first, int last) {
        PreferenceStore store(file);
        store.SaveInBackground();
        for (int tickets = first; tickets <= last; ++tickets)
            EXPECT_TRUE(store.SetInt("tickets", tickets) && store.SetText("odd", "two\nlines"));
    };
    play(1, 200);
    EXPECT_THAT(ListFiles(folder.Path()), ElementsAre(file));
    EXPECT_EQ(PreferenceStore(file).GetInt("tickets"), 200);

    LogTest log;
    WriteFile(folder / "preferences.tmp/in the way", "");
    play(201, 202);
    EXPECT_THAT(log.Texts, testing::Contains(HasSubstr("Not saved")));
    AppendFile(folder / "preferences.notes", "\n{\"tickets\":\"int 20");
    EXPECT_EQ(PreferenceStore(file).GetInt("tickets"), 202) << "the last complete note counts";
    AppendFile(folder / "preferences.notes", std::string("\n\n\0\0\0", 5));
    EXPECT_EQ(PreferenceStore(file).GetInt("tickets"), 202)
        << "zeros left by a power cut don't empty the store";
    play(203, 203);
    EXPECT_EQ(PreferenceStore(file).GetInt("tickets"), 203) << "a new note counts even after a damaged one";

    std::filesystem::remove_all(folder / "preferences.tmp");
    EXPECT_TRUE(PreferenceStore(file).SetInt("tickets", 204));
    EXPECT_EQ(PreferenceStore(file).GetInt("tickets"), 204) << "old notes don't come back";
}

}  // namespace bingo
