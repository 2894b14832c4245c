#include "online/MatchTuning.h"

#include <gtest/gtest.h>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/FilesTest.h"

namespace bingo {

TEST(MatchTuning, EachFileGoesOverTheOneBefore) {
    const TestFolder folder;
    WriteFile(folder / "match.json",
              R"({"ScoreDaub": 1, "PassRate": 1, "HopperSpeed": 1, "DaubPattern": [12]})");
    WriteFile(folder / "room-3.json", R"({"PassRate": 2, "HopperSpeed": 2, "DaubPattern": []})");
    WriteFile(folder / "room-3-cards-2.json", R"({"HopperSpeed": 3})");

    const auto match = ReadMatchTuning(folder.Path(), 3, 2);
    ASSERT_TRUE(match);
    EXPECT_EQ(match->ScoreDaub, 1);
    EXPECT_EQ(match->PassRate, 2);
    EXPECT_EQ(match->HopperSpeed, 3);
    EXPECT_TRUE(match->DaubPattern.empty());

    EXPECT_EQ(ReadRoomTuning(folder.Path(), 3)->HopperSpeed, 2);
    EXPECT_FALSE(ReadMatchTuning(folder.Path(), 3, 4));
    EXPECT_FALSE(ReadMatchTuning(folder.Path(), 4, 2));
}

// What is misspelt would be left out without a word.
TEST(MatchTuning, ShippedFilesAreReadMemberForMember) {
    for (const std::filesystem::path& file : ListFiles(SOURCE_DIR "/content/tuning")) {
        const std::string name = file.filename();
        if (!name.starts_with("match") && !name.starts_with("room-"))
            continue;
        const std::string text = ReadFile(file).value();
        const auto written = FromJson<Value>(text);
        const auto read = FromJson<Value>(ToJson(FromJson<BnMatchTuningDto>(text)));
        for (const auto& [member, value] : *written.As<Map<std::string, Value>>())
            EXPECT_EQ(ToJson(value), ToJson(read[member])) << name << ": " << member;
    }
}

}  // namespace bingo
