#include "server/ServerContent.h"

#include <gmock/gmock.h>

#include "foundation/fields/Convert.h"
#include "online/records/BnCommon.h"
#include "server/ContentTest.h"
#include "server/ItemKinds.h"
#include "server/events/EventContent.h"

namespace bingo {

using testing::ElementsAre;
using testing::HasSubstr;

// Reading the content already checks that most of its ids exist.
TEST(ShippedContent, HasTuningStarsAndPricesForEachRoom) {
    const ServerContent& content = *ServerContent::Shipped();
    ASSERT_GE(content.Rooms.size(), 60u);
    EXPECT_EQ(content.StaticData->bnRoomTuning.size(), content.Rooms.size());
    for (const ServerRoom& room : content.Rooms) {
        SCOPED_TRACE(room.Id);
        const std::int64_t stars = BnItemDefIdOffset::STAR_OFFSET + room.Id;
        ASSERT_TRUE(content.FindItem(stars));
        EXPECT_EQ(content.FindItem(stars)->maxQuantity, 3);
        for (const int cardNumber : {1, 2, 4}) {
            ASSERT_TRUE(room.Matches.contains(cardNumber)) << "run bingo-rooms";
            const BnMatchTuningDto& match = room.Matches.at(cardNumber);
            ASSERT_EQ(match.StarThresholds.size(), 3u);
            EXPECT_LT(match.StarThresholds[0], match.StarThresholds[1]) << cardNumber;
            EXPECT_LT(match.StarThresholds[1], match.StarThresholds[2]) << cardNumber;
            EXPECT_GE(match.HopperSpeed, 2);
            EXPECT_EQ(room.Costs.at(cardNumber).size(), 1u);
            const auto isDefault = [&](const BnRoomCostDto& cost) {
                return cost.roomId == room.Id && cost.cardNumber == cardNumber && ToJson(cost.ab) == "\"\"";
            };
            EXPECT_EQ(std::ranges::count_if(content.StaticData->bnRoomCost, isDefault), 1);
            for (const BnBonusBingoDto& offer : match.BnBonusBingos)
                EXPECT_TRUE(content.FindTransaction(offer.ItemTxIdStandard));
        }
        const auto shown =
            std::ranges::find(content.StaticData->bnRoomTuning, room.Id, &BnRoomTuningDto::roomId);
        ASSERT_NE(shown, content.StaticData->bnRoomTuning.end());
        EXPECT_EQ(shown->starThresholds, ToJson(room.Matches.at(2).StarThresholds)) << "shown before a match";
    }
}

// The game presents only one character, one collection item and one unlock of a room, and the tip for a
// reward hides that for a new blocker. Room 1 gives a character with all its items, which are explained
// later.
TEST(ShippedContent, RoomsGiveNoMoreThanTheGameShows) {
    std::set<std::int32_t> blockers = {0};
    for (const ServerRoom& room : ServerContent::Shipped()->Rooms) {
        const auto count = [&](std::int64_t from, std::int64_t to) {
            return std::ranges::count_if(
                room.FirstWin, [&](const auto& item) { return item.Key() >= from && item.Key() <= to; });
        };
        bool hasNewBlocker = false;
        for (const std::int32_t kind : room.Untuned.BlockerPattern)
            hasNewBlocker |= blockers.insert(kind).second;
        EXPECT_LE(count(3000, 3999), hasNewBlocker ? 0 : 1) << room.Id;
        EXPECT_LE(count(4000, 4999), hasNewBlocker ? 0 : room.Id == 1 ? 2 : 1) << room.Id;
        EXPECT_LE(count(600, 699), 1) << room.Id;
    }
}

// Names everything special in the room.
static std::set<std::string> GetFeatures(const BnMatchTuningDto& room) {
    const BnRequirementDto& asked = room.Requirements[0];
    std::set<std::string> features = {asked.Type.c_str()};
    if (asked.Quantity > 1)
        features.insert(fmt::format("{} {}", asked.Quantity, asked.Type.c_str()));
    const std::set<std::int32_t> blockers(room.BlockerPattern.begin(), room.BlockerPattern.end());
    for (const std::int32_t kind : blockers)
        features.insert(fmt::format("blocker {}", kind));
    for (const BnRoomBonusBallDto& row : room.BonusBall)
        features.insert(fmt::format("bonus {}", row.Bonus));
    for (const BnRoomBonusCardDto& row : room.BonusCard)
        features.insert(fmt::format("bonus {}", row.Bonus));
    if (room.BingoPattern.size() >= 8)
        features.insert("large pattern");
    if (room.DaubPattern.empty())
        features.insert("no free centre");
    if (blockers.size() > 2)
        features.insert("mixed blockers");
    if (!room.BingoPattern.empty() && !blockers.empty())
        features.insert("blockers on a pattern");
    features.erase("blocker 0");
    features.erase("bonus 0");
    return features;
}

TEST(ShippedContent, IntroducesAndSoonRepeatsEachFeature) {
    const std::map<std::int64_t, std::set<std::string>> plan = {{1, {"Bingo", "bonus 1", "bonus 8"}},
                                                                {2, {"GetBingos", "bonus 6", "bonus 10"}},
                                                                {3, {"BingoPattern"}},
                                                                {4, {"2 Bingo", "blocker 1"}},
                                                                {5, {"DoubleBingo"}},
                                                                {6, {"bonus 12"}},
                                                                {9, {"blocker 11"}},
                                                                {11, {"3 Bingo"}},
                                                                {14, {"blocker 3"}},
                                                                {17, {"bonus 7"}},
                                                                {21, {"blocker 2"}},
                                                                {22, {"bonus 4", "large pattern"}},
                                                                {23, {"bonus 14"}},
                                                                {24, {"TripleBingo"}},
                                                                {26, {"blocker 12"}},
                                                                {28, {"no free centre"}},
                                                                {29, {"bonus 13", "bonus 2048"}},
                                                                {31, {"blocker 21"}},
                                                                {34, {"blocker 13"}},
                                                                {36, {"2 DoubleBingo"}},
                                                                {41, {"blocker 4"}},
                                                                {43, {"QuadrupleBingo"}},
                                                                {44, {"blocker 22"}},
                                                                {46, {"bonus 11"}},
                                                                {48, {"blockers on a pattern"}},
                                                                {49, {"mixed blockers"}},
                                                                {50, {"bonus 15"}},
                                                                {52, {"QuintupleBingo"}},
                                                                {53, {"blocker 23"}},
                                                                {56, {"SextupleBingo"}},
                                                                {60, {"FullCard"}}};

    const std::vector<ServerRoom>& rooms = ServerContent::Shipped()->Rooms;
    std::map<std::string, std::vector<std::int64_t>> roomsWith;
    for (const ServerRoom& room : rooms)
        for (const std::string& feature : GetFeatures(room.Untuned))
            roomsWith[feature].push_back(room.Id);

    std::map<std::int64_t, std::set<std::string>> newIn;
    for (const auto& [feature, ids] : roomsWith) {
        newIn[ids[0]].insert(feature);
        const std::int64_t again = ids.size() > 1 ? ids[1] : std::ssize(rooms) + 1;
        EXPECT_LE(again - ids[0], 5) << feature;
    }
    EXPECT_EQ(newIn, plan);
}

TEST(ShippedContent, RoomsAreFairAndChaptersEndHardest) {
    const ServerContent& content = *ServerContent::Shipped();
    const std::string texts = ReadFile(SOURCE_DIR "/content/Bundles/Builtin/Loc/localization.csv").value();
    for (const ServerRoom& room : content.Rooms) {
        SCOPED_TRACE(room.Id);
        const BnMatchTuningDto& stated = room.Untuned;
        if (room.Id > 5) {  // the first five lend power plays
            // The last room of the chapter, unless the chapter is incomplete.
            if (const ServerRoom* const last = content.FindRoom(room.ChapterId * 20))
                EXPECT_GE(stated.PassRate, last->Untuned.PassRate);
            EXPECT_TRUE(stated.PowerPlayMeter->PowerPlayIds.empty());
        }
        for (const std::int32_t square : stated.DaubPattern)
            EXPECT_TRUE(stated.BlockerPattern.empty() || stated.BlockerPattern.at(square) == 0) << square;
        for (const char* const ending : {",", "_P,"}) {
            const std::string key = fmt::format("\nBN_RR_{}{}", stated.Requirements[0].Type.c_str(), ending);
            EXPECT_NE(texts.find(key), std::string::npos) << key;
        }
    }
}

TEST(ShippedContent, EachCharacterAndItemHasOneRoom) {
    const BnStaticDataDto& data = *ServerContent::Shipped()->StaticData;
    for (const ItemDefDto& item : data.itemDefs) {
        const bool isCollected = IsCharacter(item.id) || IsCollectionItem(item.id);
        EXPECT_EQ(std::ranges::count(data.bnRoomReward, item.id, &BnRoomRewardDto::itemDefId), isCollected)
            << item.id;
    }
}

TEST(ShippedContent, TheWheelOpensWhenOneItemIsMissing) {
    const ServerContent& content = *ServerContent::Shipped();
    std::map<std::int64_t, std::int64_t> rooms;  // by the character or item won there
    for (const BnRoomRewardDto& reward : content.StaticData->bnRoomReward)
        rooms[reward.itemDefId] = reward.roomId;

    std::set<std::int64_t> roomsThatLeaveOneMissing;
    for (std::int64_t character = BnItemDefIdOffset::CHARACTER_OFFSET; rooms.contains(character);
         ++character) {
        std::set<std::int64_t> won;
        for (const ItemTxParamDto& line : content.GetLines(character))
            if (IsCollectionItem(line.in_ItemDef_id))
                won.insert(rooms[line.in_ItemDef_id]);
        if (character == BnItemDefId::CharacterAutoRescue)
            EXPECT_THAT(won, ElementsAre(rooms[character])) << "it is rescued at once";
        else if (const std::int64_t lastButOne = *std::next(won.rbegin()); lastButOne >= rooms[character])
            roomsThatLeaveOneMissing.insert(lastButOne);
    }
    for (const ServerRoom& room : content.Rooms)
        if (room.FirstWin.Find(BnItemDefId::AccessWheel))
            EXPECT_TRUE(roomsThatLeaveOneMissing.contains(room.Id))
                << "the first wheel can complete a rescue";

    for (const auto& event : content.Events)
        for (const auto* const prizes : {&event->Properties.RewardItems, &event->Properties.RewardItemsRanked,
                                         &event->Properties.RewardItemsBonus})
            for (const BnItemQuantityDto& prize : *prizes)
                EXPECT_FALSE(IsCollectionItem(prize.ItemDefId)) << event->Properties.Name.c_str();
}

TEST(ShippedContent, EachCharacterHasAPowerPlayAndCanBeRescuedOnce) {
    const ServerContent& content = *ServerContent::Shipped();
    for (std::int64_t id = BnItemDefIdOffset::CHARACTER_OFFSET; content.FindItem(id); ++id) {
        SCOPED_TRACE(id);
        EXPECT_EQ(std::ranges::count(content.StaticData->bnPowerPlay, id, &BnPowerPlayDto::characterId), 1);
        EXPECT_THAT(content.Tables.ClientTransactions, testing::Contains(id));
        const List<ItemTxParamDto> lines = content.GetLines(id);
        const auto own = std::ranges::find(lines, id, &ItemTxParamDto::in_ItemDef_id);
        ASSERT_NE(own, lines.end());
        EXPECT_EQ(own->inMinQuantity, 1);
        EXPECT_GE(own->inMaxQuantity, 1);
        EXPECT_EQ(own->inMaxLevel, 0);
        EXPECT_EQ(own->outChangeLevel, 1);
        EXPECT_LE(own->outChangeLevel, content.FindItem(id)->maxLevel);
    }
}

TEST(ShippedContent, ClientTransactionsAreLimited) {
    const ServerContent& content = *ServerContent::Shipped();
    const auto isLimit = [](const ItemTxParamDto& line) {
        return line.outChangeQuantity < 0 || (line.inMaxQuantity == 0 && line.outChangeQuantity > 0) ||
               (line.inMaxLevel == 0 && line.outChangeLevel > 0);
    };
    for (const std::int64_t id : content.Tables.ClientTransactions)
        EXPECT_TRUE(std::ranges::any_of(content.GetLines(id), isLimit)) << id;
}

TEST(ShippedContent, EachWheelHasSixteenSections) {
    const auto layouts =
        BnGachaTools::WheelLayoutCollection(ServerContent::Shipped()->StaticData->bnGachaItem);
    EXPECT_EQ(layouts.size(), 6u);
    for (const auto& [offset, sections] : layouts) {
        EXPECT_EQ(sections.size(), 16u) << offset;
        EXPECT_EQ(std::ranges::count(sections, 0, &BnGachaItemDto::itemDefId), std::max(offset / 100, 2));
    }
}

TEST(ServerContent, OneFileMakesARoom) {
    const EditedContent edited;
    const std::int64_t id = std::ssize(ServerContent::Shipped()->Rooms) + 1;
    WriteFile(edited.Folder / fmt::format("tuning/room-{}.json", id).c_str(), R"({
        "Price": 9, "Gives": [3002, 4004, 601], "Requirements": [{"Type": "BingoPattern", "Quantity": 2}],
        "BingoPattern": [0, 4], "BlockerPattern": [0,3,0,0,0, 0,0,0,0,0, 0,0,0,0,0, 0,0,0,0,0, 0,0,0,0,11]})");
    const ServerContent content = edited.Read();
    const BnStaticDataDto& data = *content.StaticData;

    const BnRoomDto& row = data.bnRoom.back();
    EXPECT_EQ(row.id, id);
    EXPECT_EQ(row.chapterId, (id + 19) / 20);
    EXPECT_THAT(data.bnRoomRequirement.at(row.requirementId - 1),
                testing::FieldsAre(testing::_, "BingoPattern", 2));
    EXPECT_THAT(data.bnSquarePattern.at(*row.bingoPatternId - 1).ids, ElementsAre(0, 4));
    EXPECT_EQ(data.bnSquarePattern.at(*row.blockerPatternId - 1).ids.at(24), 11);
    EXPECT_EQ(data.bnRoomCost.end()[-3].txProgram, "DEBIT(13,5)");
    EXPECT_EQ(data.bnRoomCost.end()[-1].txProgram, "DEBIT(13,18)");
    EXPECT_EQ(data.bnRoomReward.end()[-2].itemDefId, 3002);
    EXPECT_EQ(data.bnRoomReward.end()[-1].itemDefId, 4004);
    EXPECT_TRUE(content.FindItem(BnItemDefIdOffset::STAR_OFFSET + id));

    const ServerRoom& room = *content.FindRoom(id);
    EXPECT_EQ(ToJson(room.FirstWin), "{3002:1,4004:1,601:1,13:8,18:1}");
    EXPECT_EQ(ToJson(room.LaterWin), "{13:2,4004:1}");
    EXPECT_EQ(room.Untuned.ScoreDaub, 50) << "from match.json";
    EXPECT_TRUE(room.Untuned.PowerPlayMeter->PowerPlayIds.empty()) << "and not from an earlier room";
    EXPECT_TRUE(room.Matches.empty());
}

TEST(ServerContent, WrittenBehavioursReplaceThoseOfTrees) {
    const EditedContent edited;
    WriteFile(edited.Folder / "services/a.json", R"({"bnBehaviour": [
        {"id": 101, "tree_bnBehaviourTree_id": 102},
        {"id": 150, "tree_bnBehaviourTree_id": 101, "name": "PowerPlayAddBalls"}]})");
    const ServerContent content = edited.Read();
    std::map<std::int64_t, std::int64_t> trees;
    std::map<std::string, std::int64_t> idsByName;  // as the game finds them
    for (const BnBehaviourDto& row : content.StaticData->bnBehaviour) {
        EXPECT_TRUE(trees.emplace(row.id, *row.tree_bnBehaviourTree_id).second) << row.id;
        idsByName[row.name] = row.id;
    }
    EXPECT_EQ(trees[101], 102);
    EXPECT_EQ(trees[102], 102);
    EXPECT_EQ(idsByName["PowerPlayDaubChosen"], 102);
    EXPECT_EQ(idsByName["PowerPlayAddBalls"], 150);
}

TEST(ServerContent, EditsChangeTheVersion) {
    const EditedContent edited;
    const std::int32_t version = ServerContent::Shipped()->StaticData->version;
    EXPECT_EQ(edited.Read().StaticData->version, version);
    edited.Replace("tuning/room-1.json", "\"Price\": 4", "\"Price\": 5");
    EXPECT_NE(edited.Read().StaticData->version, version);
}

TEST(ServerContent, ReportsWhereAMistakeIs) {
    const struct {
        const char* File;
        const char* Text;
        const char* Message;
    } cases[] = {
        {"services/z.json", "{\n\"Items\": [\n{,", "services/z.json, line 3: "},
        {"services/z.json", R"({"Itmes": []})", "services/z.json, Itmes: there is no such table"},
        {"services/z.json", R"({"Items": [{"Id": 1}, {"Id": 2, "Mx": 1}]})",
         "services/z.json, Items, row 2: there is no member \"Mx\""},
        {"services/z.json", R"({"Items": [{"Id": 1, "Max": "x"}]})",
         "z.json, Items, row 1, Max: expected a whole number"},
        {"services/z.json", R"({"Items": [{"Id": 13}]})",
         "z.json, Items, row 1: there is an item 13 already"},
        {"services/z.json", R"({"Items": [{"Id": 1, "Tags": [99]}]})", "row 1: there is no item tag 99"},
        {"services/z.json", R"({"Transactions": [{"Id": 1, "Gives": {"14": 1}}]})",
         "row 1: there is no item 14"},
        {"services/z.json", R"({"Transactions": [{"Id": 1, "Takes": {"13": -1}}]})", "row 1: the amount of"},
        {"services/z.json", R"({"ClientTransactions": [701, 9]})", "row 2: there is no transaction 9"},
        {"services/z.json", R"({"bnPowerPlay": [{"id": 1}]})", "id 1 is also in services/powerplays.json"},
        {"services/z.json", R"({"StartingItems": {}})", "is also in services/items.json"},
        {"services/z.json", R"({"Neighbours": [{"Id": "1012", "Name": "Wasp", "Face": "bee"}]})",
         "expected an Id that no other neighbour has"},
        {"services/z.json", R"({"OperatorGifts": [{"Id": 2, "Gift": 900}]})", "an Id that no other has"},
        {"services/z.json",
         R"({"Packs": [{"Catalog": "diamonds", "Product": "com.zarn.bingo.diamonds100", "Transaction": 1}]})",
         "expected a Product that no other pack has"},
        {"services/z.json", R"({"Characters": [{"Id": 3999}]})",
         "z.json, Characters, row 1: characters count"},
        {"tuning/room-2.json", R"({"Price": 1})", "tuning/room-2.json: expected one of Requirements"},
        {"tuning/room-2.json", R"({"Price": 1, "Requirements": [{}], "Gives": [7]})",
         "2.json: there is no item 7"},
        {"tuning/room-2.json", R"({"Price": 1, "Requirements": [{}], "BlockerPattern": [6]})", "25 entries"},
        {"tuning/room-2.json", R"({"Price": 1, "Requirements": [{}], "BallNumber": 76})",
         "tuning/room-2.json: BallNumber is 76, expected 1 to 75"},
        {"tuning/room-2.json",
         R"({"Price": 1, "Requirements": [{}], "BlockerPattern": [0,9,0,0,0, 0,0,0,0,0, 0,0,0,0,0, 0,0,0,0,0, 0,0,0,0,0]})",
         "2.json: there is no blocker 9"},
        {"tuning/room-61.json", R"({"Price": 1, "Requirements": [{}], "DaubPattern": [12, 25]})",
         "tuning/room-61.json: DaubPattern names a square that no card has"},
        {"tuning/room-61.json", R"({"Price": 1, "Requirements": [{}], "StarThresholds": [1, 2]})",
         "tuning/room-61.json: StarThresholds has fewer than 3 scores"},
        {"tuning/room-2-cards-4.json", "{}", "room-2.json: with room-2-cards-4.json, StarThresholds has"},
        {"tuning/room-2-cards-1.json", R"({"HopperSpeed": []})",
         "room-2-cards-1.json, line 1: expected a value"},
        {"tuning/room-999.json", "{}", ".json: there is no such file"},
    };
    for (const auto& [file, text, message] : cases) {
        const EditedContent edited;
        WriteFile(edited.Folder / file, text);
        EXPECT_THAT([&] { edited.Read(); }, testing::ThrowsMessage<std::runtime_error>(HasSubstr(message)));
    }
}

}  // namespace bingo
