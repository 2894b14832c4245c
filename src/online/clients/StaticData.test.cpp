#include "online/clients/StaticData.h"

#include <gmock/gmock.h>

#include "app/assets/AssetPaths.h"
#include "app/assets/HostObjectResourcePool.h"
#include "foundation/LogTest.h"
#include "online/records/BnStaticData.h"

namespace bingo {

using testing::ElementsAre;
using testing::Field;
using testing::IsEmpty;

class StaticDataTest : public testing::Test {
  protected:
    void Update(const char* json) {
        Data.Update(std::make_shared<BnStaticDataDto>(FromJson<BnStaticDataDto>(json)));
    }
    StaticData Data;
};

TEST_F(StaticDataTest, IsEmptyBeforeTheFirstStart) {
    EXPECT_THAT(Data.GetRooms(), IsEmpty());
    EXPECT_EQ(Data.GetRoomIdMax(), 0);
    EXPECT_EQ(Data.GetRoomById(1), nullptr);
    EXPECT_EQ(Data.GetPowerPlayByCharacterId(3000), nullptr);
    EXPECT_EQ(Data.GetRoomRewardRoom(3000), 0);
    EXPECT_THAT(Data.GetGameplayLayout(1280, 800, 2), IsEmpty());
}

TEST_F(StaticDataTest, UsesTheLastRecordOfEachKey) {
    Update(R"({"bnRoom": [{"id": 7, "chapterId": 1}, {"id": 2}, {"id": 7, "chapterId": 3}]})");
    EXPECT_EQ(Data.GetRooms().size(), 3u);
    EXPECT_EQ(Data.GetRoomById(7)->chapterId, 3);
    EXPECT_EQ(Data.GetRoomIdMax(), 7);
}

TEST_F(StaticDataTest, SeparatesCharactersFromItems) {
    Update(R"({"bnRoomReward": [
        {"roomId": 1, "itemDefId": 2999}, {"roomId": 2, "itemDefId": 3000}, {"roomId": 3, "itemDefId": 3999},
        {"roomId": 4, "itemDefId": 4000}, {"roomId": 5, "itemDefId": 4999}, {"roomId": 6, "itemDefId": 5000}]})");
    std::vector<std::int64_t> rooms, characters, items;
    for (const std::int64_t item : {2999, 3000, 3999, 4000, 4999, 5000})
        rooms.push_back(Data.GetRoomRewardRoom(item));
    for (int room = 1; room <= 6; ++room) {
        characters.push_back(Data.TryGetRoomRewardCharacter(room).value_or(0));
        items.push_back(Data.TryGetRoomRewardItem(room).value_or(0));
    }
    EXPECT_THAT(rooms, ElementsAre(1, 2, 3, 4, 5, 6));
    EXPECT_THAT(characters, ElementsAre(0, 3000, 3999, 0, 0, 0));
    EXPECT_THAT(items, ElementsAre(0, 0, 0, 4000, 4999, 0));
}

TEST_F(StaticDataTest, UpdatesKeepOldSettingsButNotCosts) {
    for (const char* const data : {
             R"({"bnSetting": [{"name": "a", "value": "1"}, {"name": "b", "value": "2"}],
                 "bnRoomCost": [{"roomId": 1, "cardNumber": 1}, {"roomId": 2}, {"roomId": 1, "cardNumber": 2}]})",
             R"({"bnSetting": [{"name": "b", "value": "3"}, {"name": "a", "value": ""}, {"value": "4"}],
                 "bnRoomCost": [{"roomId": 1, "cardNumber": 4}]})"})
        Update(data);
    EXPECT_THAT(Data.Settings.Config, ElementsAre(std::pair("a", "1"), std::pair("b", "3")));
    EXPECT_THAT(Data.GetRoomCostsByRoomId(1), ElementsAre(Field(&BnRoomCostDto::cardNumber, 4)));
}

TEST_F(StaticDataTest, ChoosesTheWidestLayoutThatFits) {
    const auto rowsFor = [&](int width, int height) {
        std::vector<std::pair<std::string, float>> rows;
        for (const BnGameplayLayoutDto& row : Data.GetGameplayLayout(width, height, 2))
            rows.emplace_back(row.Path, row.Px);
        return rows;
    };
    Data.UpdateCacheBnGameplayLayout(
        FromCsv<BnGameplayLayoutDto>("Width,Height,Cards,Path,Px\n"
                                     "4,3,2,Stack,1\n"
                                     "16,9,2,Stack,2\n"
                                     "1920,1080,2,Stack,3\n"
                                     "16,9,4,Stack,4\n"
                                     "3,2,2,Cards,5\n"));
    EXPECT_THAT(rowsFor(1920, 1080), ElementsAre(std::pair("Stack", 2), std::pair("Cards", 5)));
    EXPECT_THAT(rowsFor(1365, 768), ElementsAre(std::pair("Stack", 2), std::pair("Cards", 5)))
        << "almost 16:9";
    EXPECT_THAT(rowsFor(1280, 800), ElementsAre(std::pair("Stack", 1), std::pair("Cards", 5)));
    EXPECT_THAT(rowsFor(1024, 768), ElementsAre(std::pair("Stack", 1)));
    EXPECT_THAT(rowsFor(768, 1024), IsEmpty());
}

TEST_F(StaticDataTest, ReadsAssetConfiguration) {
    LogTest log;
    Data.UpdateCacheBnAssetConfig({{"data.room.max", "20"}, {"map.cloud.position", "high"}});
    EXPECT_EQ(Data.GetAssetConfig<std::int64_t>("data.room.max", 1000), 20);
    EXPECT_EQ(Data.GetAssetConfig("map.view.clamps", Text("-1,1")), "-1,1");
    EXPECT_EQ(Data.GetAssetConfig("map.cloud.position", 2.5F), 2.5F);
    EXPECT_THAT(log.Texts,
                ElementsAre("asset configuration: map.cloud.position is \"high\", expected a number; "
                            "using 2.5"));
}

TEST_F(StaticDataTest, KeepsOnePoolPerName) {
    Data.UpdateCacheBnSceneObjectPool({{"Ball", "Old", 1}, {"Square", "Square", 2}, {"Ball", "New", 3}});
    EXPECT_THAT(Data.GetSceneObjectPools(), ElementsAre(Field(&BnSceneObjectPoolDto::AssetPath, "New"),
                                                        Field(&BnSceneObjectPoolDto::AssetPath, "Square")));
}

// Reads a table of the data bundle, which is also built in.
template <class Row>
std::vector<Row> ReadShipped(HostObjectResourcePool& resources, const std::string& path) {
    const auto table = resources.Load<TextAsset>(AssetManifest(path).ResourcePath);
    return FromCsv<Row>(table ? table->Bytes : "", {.File = path});
}

TEST_F(StaticDataTest, ShippedTablesAreValid) {
    HostObjectResourcePool resources;
    for (const BnGameplayLayoutDto& row :
         ReadShipped<BnGameplayLayoutDto>(resources, AssetPaths::BnGameplayLayout)) {
        EXPECT_TRUE(row.Width > 0 && row.Height > 0) << row.Path;
        EXPECT_TRUE(row.Sx > 0 && row.Sy > 0) << row.Path;
    }
    for (const BnSceneObjectPoolDto& pool :
         ReadShipped<BnSceneObjectPoolDto>(resources, AssetPaths::BnSceneObjectPool))
        EXPECT_TRUE(pool.CountStart == 0 || pool.CountStart == pool.Capacity) << pool.Key;
    ReadShipped<BnStoryDto>(resources, AssetPaths::BnStory);
    ReadShipped<BnAssetConfigDto>(resources, AssetPaths::BnAssetConfig);
}

}  // namespace bingo
