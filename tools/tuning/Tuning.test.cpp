#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sys/wait.h>

#include <cstdlib>

#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "server/ContentTest.h"
#include "tools/tuning/SimulatedPlayer.h"
#include "tools/tuning/TuningServices.h"

namespace bingo {

using testing::HasSubstr;

const std::string Tables = SOURCE_DIR "/content/tuning", FromTables = "-csv '" + Tables + "'";

// Runs bingo-tuning in a temporary folder, with the tables that ship.
class TuningTest : public testing::Test {
  protected:
    void Run(const std::string& runs, const std::string& options = "-run run.json " + FromTables) {
        WriteFile(Folder / "run.json", R"({"Runs": [)" + runs + "]}");
        const std::string command = fmt::format("cd '{}' && '{}bingo-tuning' {} > output 2>&1",
                                                Folder.Path().string(), ProgramFolder(), options);
        ExitCode = WEXITSTATUS(std::system(command.c_str()));
        Output = ReadFile(Folder / "output").value();
    }
    std::string Results(const char* name) { return ReadFile(Folder / name).value_or("no file"); }

    const ThrowAwayFolder Folder;
    int ExitCode = -1;
    std::string Output;
};

TEST_F(TuningTest, WritesStatisticsOfEachRun) {
    Run(R"({"RoomId": 1, "CardNumber": 2, "RunCount": 20}, {"RoomId": 2, "CardNumber": 1, "RunCount": 5},
           {"RoomId": 3, "CardNumber": 1, "RunCount": 0})");
    EXPECT_EQ(ExitCode, 0) << Output;
    EXPECT_THAT(Output, HasSubstr("-- run 2 of 3 match 5 of 5\n"));
    EXPECT_THAT(Output, HasSubstr("completed\n"
                                  "-- runs                  3\n"
                                  "-- matches              25\n"));

    EXPECT_THAT(Results("results-1-c2-20.csv"), HasSubstr("\n,\"objective-success-sum\":20\n"));
    EXPECT_THAT(Results("results-1-c2-20.csv"), HasSubstr("\n,\"run\":[20,0,0,"));

    // The objective is as many bingos as possible: the first one is enough to win, but the match goes on for
    // all thirteen.
    EXPECT_THAT(Results("results-2-c1-5.csv"), HasSubstr("\n,\"bingo-any-sum\":65\n"));
    EXPECT_THAT(Results("results-2-c1-5.csv"), HasSubstr("\n,\"objective-success-sum\":5\n"));
    EXPECT_EQ(Results("results-3-c1-0.csv"), "{\n}");
}

TEST_F(TuningTest, TooFewBingosAreAFailure) {
    const EditedContent edited;
    const std::string tables = edited.Folder / "tuning";
    WriteFile(tables + "/bnRoomRequirement.csv", ",,,\n,bnRoom_id,requirement,quantity\n,1,Bingo,99\n");
    Run(R"({"RoomId": 1, "CardNumber": 2, "RunCount": 3})", "-run run.json -csv " + tables);
    EXPECT_THAT(Results("results-1-c2-3.csv"), HasSubstr(",3]\n,\"objective-failure-sum\":3\n"));
    EXPECT_THAT(Results("results-1-c2-3.csv"), testing::Not(HasSubstr("objective-success")));
}

TEST_F(TuningTest, PrintsTheSummaryOfAFailedRun) {
    Run(R"({"RoomId": 1, "CardNumber": 1, "RunCount": 2}, {"RoomId": 99, "CardNumber": 1, "RunCount": 2})");
    EXPECT_EQ(ExitCode, 1);
    EXPECT_THAT(Output, HasSubstr("Room 99 has no row in the table of rooms\n"));
    EXPECT_THAT(Output, HasSubstr("completed\n"
                                  "-- runs                  1\n"
                                  "-- matches               2\n"));
    EXPECT_THAT(Results("results-1-c1-2.csv"), HasSubstr("run-sum\":2"));
}

TEST_F(TuningTest, NeedsTwoOptions) {
    for (const std::string& options : {std::string(), std::string("-run run.json"), FromTables,
                                       std::string("-run run.json -csv"), "run.json '" + Tables + "'"}) {
        Run("", options);
        EXPECT_EQ(ExitCode, 1) << options;
        EXPECT_THAT(Output, testing::StartsWith("Usage:\n")) << options;
    }
    Run("", "-run missing.json " + FromTables);
    EXPECT_EQ(ExitCode, 1);
    EXPECT_THAT(Output, HasSubstr("missing.json"));
    Run("no JSON");
    EXPECT_EQ(ExitCode, 1);
    EXPECT_THAT(Output, HasSubstr("run.json: "));
    Run("", "-verbose -run run.json " + FromTables);
    EXPECT_EQ(ExitCode, 0) << Output;
}

TEST(Rooms, MatchTheRequirementTable) {
    const auto rows = FromCsv<BnRoomRequirementEntityDto>(ReadFile(Tables + "/bnRoomRequirement.csv").value(),
                                                          {.OffsetColumn = 1, .OffsetRow = 2});
    const ServerContent& content = *ServerContent::Shipped();
    ASSERT_EQ(rows.size(), content.Rooms.size()) << "run bingo-rooms";
    for (const BnRoomRequirementEntityDto& row : rows) {
        const BnRequirementDto& requirement = content.FindRoom(row.bnRoom_id)->Untuned.Requirements[0];
        EXPECT_EQ(requirement.Type, row.requirement) << row.bnRoom_id;
        EXPECT_EQ(requirement.Quantity, row.quantity) << row.bnRoom_id;
    }
}

TEST(Rooms, AreSavedUnlessHopeless) {
    const EditedContent edited;
    const auto output = edited.Folder / "output";
    const std::string command = fmt::format("'{}bingo-rooms' '{}' 3 > '{}' 2>&1", ProgramFolder(),
                                            edited.Folder.Path().string(), std::string(output));
    for (const int cardNumber : ServerRoom::CardNumbers)
        std::filesystem::remove(edited.Folder / fmt::format("tuning/room-3-cards-{}.json", cardNumber));

    edited.Replace("tuning/room-3.json", "\"Quantity\": 1", "\"Quantity\": 2");  // impossible on one card
    EXPECT_EQ(WEXITSTATUS(std::system(command.c_str())), 1);
    EXPECT_THAT(ReadFile(output).value(), HasSubstr("Room 3 is hopeless on 1 card: "));
    EXPECT_TRUE(edited.Read().FindRoom(3)->Matches.empty());

    edited.Replace("tuning/room-3.json", "\"Quantity\": 2", "\"Quantity\": 1");
    EXPECT_EQ(WEXITSTATUS(std::system(command.c_str())), 0) << ReadFile(output).value();
    EXPECT_EQ(edited.Read().FindRoom(3)->Matches.size(), std::size(ServerRoom::CardNumbers));
}

// The matches that ship, played by a newcomer.
class NewcomerTest : public testing::Test {
  protected:
    NewcomerTest() { Services.UseStaticData(ServerContent::Shipped()->StaticData); }

    void SetUpMatch(std::int64_t roomId, int cardNumber) {
        const BnMatchMetaDto meta{.RoomId = roomId,
                                  .CardNumber = cardNumber,
                                  .CardSeed1 = DrawSeed(),
                                  .CardSeed2 = DrawSeed(),
                                  .GameSeed1 = DrawSeed(),
                                  .GameSeed2 = DrawSeed()};
        const ServerRoom& room = *ServerContent::Shipped()->FindRoom(roomId);
        Game.InitGameplay(std::make_shared<BnMatchMetaDto>(meta),
                          std::make_shared<BnMatchTuningDto>(room.Matches.at(cardNumber)));
    }
    // Plays this number of matches on each number of cards.
    int CountWins(std::int64_t roomId, int matchCount) {
        int wins = 0;
        for (const int cardNumber : ServerRoom::CardNumbers)
            for (int i = 0; i < matchCount; ++i) {
                SetUpMatch(roomId, cardNumber);
                wins += Newcomer.PlayOn().IsWon;
            }
        return wins;
    }
    int DrawSeed() { return Random.Range(1, INT32_MAX); }

    TuningServices Services;
    BingoGame& Game = *Services.Game;
    SystemRandom Random{1};
    SimulatedPlayer Newcomer{Services.Time, Game, PlayerSkill::Newcomer, Random};
};

// As in the tutorial, the first balls complete the middle row.
TEST_F(NewcomerTest, FirstMatchEarnsAtLeastTwoStars) {
    for (int i = 0; i < 40; ++i) {
        SetUpMatch(1, 1);
        for (const int square : {2, 7, 17, 22})
            Game.BallHopper.EnqueuePresetBallBingo(Game.Cards[0].Squares[square].GetValue());
        EXPECT_GE(Newcomer.PlayOn().Stars, 2);
    }
}

TEST_F(NewcomerTest, TheFirstRoomsAreNotTooHard) {
    EXPECT_GE(CountWins(1, 10), 27) << "of 30";
    for (const int room : {2, 3, 4, 5})
        EXPECT_GE(CountWins(room, 10), 15) << room;
}

TEST_F(NewcomerTest, WinsHalfOfTheMatchesEverywhere) {
    for (int first = 1; first <= 60; first += 10) {
        int wins = 0;
        for (int room = first; room < first + 10; ++room)
            wins += CountWins(room, 1);
        EXPECT_GE(wins, 15) << "of 30, from room " << first;
    }
}

}  // namespace bingo
