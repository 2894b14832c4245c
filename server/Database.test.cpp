#include "server/Database.h"

#include <gmock/gmock.h>

#include <thread>

#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"

namespace bingo {

class DatabaseTest : public testing::Test {
  protected:
    static constexpr Sql First = "CREATE TABLE beds (name TEXT, sown INTEGER, rows TEXT)";
    static constexpr Sql Second = "ALTER TABLE beds ADD water INTEGER DEFAULT 7";

    // Returns the error on opening the file, which must stay unchanged.
    std::string Refused() const {
        const std::optional<std::string> before = ReadFile(File);
        try {
            Database db(File);
            db.DefineTables("garden", {First});
            db.RefuseUnknownTables();
        } catch (const std::exception& error) {
            EXPECT_TRUE(ReadFile(File) == before);
            return error.what();
        }
        return "";
    }

    ThrowAwayFolder Folder;
    const std::string File = Folder / "new folder" / "server.db";
};

TEST_F(DatabaseTest, KeepsAnyTextThroughAnUpgrade) {
    const std::string name("'); DROP TABLE beds; --\"\0?", 26);
    {
        Database db(File);
        db.DefineTables("garden", {First});
        db.Run("INSERT INTO beds VALUES (?, ?, ?)", name, std::optional<Date>(), List<int>{1, 2});
    }
    for (int start = 0; start < 2; ++start) {  // the second one finds the new version
        Database db(File);
        db.DefineTables("garden", {First, Second});
        EXPECT_EQ((db.One<std::string, std::optional<Date>, List<int>, int>(
                      "SELECT * FROM beds WHERE name = ?", name)),
                  std::tuple(name, std::optional<Date>(), List<int>{1, 2}, 7));
    }
}

TEST_F(DatabaseTest, RollsBackOnlyTheFailedPart) {
    Database db("");
    db.DefineTables("garden", {First});
    const auto sow = [&](const char* name) { db.Run("INSERT INTO beds (name) VALUES (?)", name); };
    db.Transact([&] {
        sow("rose");
        EXPECT_ANY_THROW(db.Transact([&] { sow("weed"), db.Run("DELETE FROM lawns"); }));
        sow("lily");
    });
    EXPECT_THAT(db.All<std::string>("SELECT name FROM beds"), testing::ElementsAre("rose", "lily"));
}

TEST_F(DatabaseTest, LeavesANewerFileAlone) {
    const std::string newer = File + " can't be used: it was written by a newer version of the game";
    Database(File).DefineTables("garden", {First, Second});
    EXPECT_EQ(Refused(), newer);

    std::filesystem::remove(File);
    Database(File).DefineTables("garden", {First});
    Database(File).DefineTables("pond", {"CREATE TABLE frogs (name TEXT)"});
    EXPECT_EQ(Refused(), newer);
}

TEST_F(DatabaseTest, LeavesADamagedFileAlone) {
    Database(File).DefineTables("garden", {First});
    const std::string whole = *ReadFile(File);
    const std::string mostOfIt = whole.substr(0, whole.size() - 4096);
    for (const std::string& damaged :
         {std::string("Dear diary"), mostOfIt, mostOfIt + std::string(4096, 'x')}) {
        WriteFile(File, damaged);
        EXPECT_EQ(Refused(), File + " can't be used: it is damaged");
    }
}

TEST_F(DatabaseTest, IsReadableOnlyByItsOwner) {
    using std::filesystem::perms;
    WriteFile(File, "");
    Database db(File);
    const auto files = ListFiles(std::filesystem::path(File).parent_path());
    EXPECT_EQ(files.size(), 3u);
    for (const auto& file : files)
        EXPECT_EQ(status(file).permissions(), perms::owner_read | perms::owner_write) << file;
}

TEST_F(DatabaseTest, TakesTurnsWithOtherServers) {
    const auto countOn = [this] {
        Database db(File);
        db.DefineTables("count", {"CREATE TABLE count (n INTEGER); INSERT INTO count VALUES (0)"});
        for (int i = 0; i < 20; ++i)
            db.Transact([&] { db.Run("UPDATE count SET n = ?", *db.One<int>("SELECT n FROM count") + 1); });
    };
    for (std::thread& server : std::array{std::thread(countOn), std::thread(countOn), std::thread(countOn)})
        server.join();
    EXPECT_EQ(Database(File).One<int>("SELECT n FROM count"), 60);
}

}  // namespace bingo
