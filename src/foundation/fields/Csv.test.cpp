#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "foundation/fields/Convert.h"

namespace bingo {

struct Room {
    std::int64_t id = 0;
    Text name;
    std::int32_t ballCount = 75;
    bool isOpen = false;
};
FIELDS(Room, id, name, ballCount, isOpen)

const CsvLayout Tuning{.File = "rooms.csv", .OffsetColumn = 1, .OffsetRow = 2};

TEST(Csv, FillsRecordsByColumnNames) {
    LogTest log;
    const std::vector<Room> rooms = FromCsv<Room>(
        "types,int,text,int,bool\n"
        "row,id,name,ballCount,isOpen\n"
        "x,1,\"one, two\",60,1\n"
        "x,2,,,0\n"
        "x,3\n"
        "x,4,\\N,\\N,false\n"
        "x,5,one, two,60,1\n",
        Tuning);
    ASSERT_EQ(rooms.size(), 3u);
    EXPECT_EQ(rooms[0].name, "one, two");
    EXPECT_EQ(rooms[0].ballCount, 60);
    EXPECT_TRUE(rooms[0].isOpen);
    EXPECT_FALSE(rooms[1].name.IsAbsent());
    EXPECT_EQ(rooms[1].ballCount, 75);
    EXPECT_FALSE(rooms[1].isOpen);
    EXPECT_TRUE(rooms[2].name.IsAbsent());
    EXPECT_EQ(rooms[2].ballCount, 0);
    EXPECT_TRUE(rooms[2].isOpen) << "the word isn't 0";
    EXPECT_THAT(log.Texts, testing::ElementsAre("rooms.csv, row 5: has 2 cells, expected 5; left out",
                                                "rooms.csv, row 7: has 6 cells, expected 5; left out"));
}

struct Prize {
    std::optional<bool> isRare;
    std::optional<std::int64_t> count = 1;
};
FIELDS(Prize, isRare, count)

TEST(Csv, FillsOptionalMembers) {
    std::string json;
    for (const Prize& prize : FromCsv<Prize>("isRare,count\n0,5\n1,\\N\n\\N,\n"))
        json += ToJson(prize);
    EXPECT_EQ(json, R"({"isRare":false,"count":5}{"isRare":true,"count":null}{"isRare":null,"count":1})");
}

TEST(Csv, ReportsWhereATableIsWrong) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "rooms.csv: no row 2 with names"},
        {"\n,id,color\n", "rooms.csv, row 2: there is no member \"color\""},
        {"a\n,id,ballCount\n,1,75\n,2,x\n", "rooms.csv, row 4: ballCount is \"x\", expected a whole number"},
    };
    for (const auto& [text, message] : cases) {
        try {
            FromCsv<Room>(text, Tuning);
            ADD_FAILURE() << "accepted " << text;
        } catch (const std::runtime_error& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

TEST(Csv, TableMayLackColumnNames) {
    for (const char* text :
         {"7,Pond,60,1\n", "\n7,Pond,60,1,a remark\n\n", "\nid,name,ballCount,isOpen\n7,Pond,60,1",
          "isOpen,ballCount,name,id\n1,60,Pond,7"})
        EXPECT_EQ(ToJson(List<Room>(FromTable<Room>(text, "rooms.csv"))),
                  R"([{"id":7,"name":"Pond","ballCount":60,"isOpen":true}])")
            << text;
    EXPECT_TRUE(FromTable<Room>("", "rooms.csv").empty());
    EXPECT_THAT([] { FromTable<Room>("7,Pond,60,1\n<html>\n", "rooms.csv"); },
                testing::ThrowsMessage<std::runtime_error>("rooms.csv, row 2: has 1 cells, expected 4"));
}

}  // namespace bingo
