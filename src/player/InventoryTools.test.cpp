#include "player/InventoryTools.h"

#include "app/BingoLocalization.h"
#include "online/records/BnStaticData.h"
#include "player/PlayerTest.h"

namespace bingo {

class InventoryToolsTest : public PlayerTest {
  protected:
    InventoryToolsTest() {
        Items().CacheItemTxData(FromJson<StartItemTxSystemResponse>(R"({
            "itemDefs": [{"id":13, "name":"Item_Diamonds"}, {"id":18, "name":"Item_Treats"}],
            "itemTxs": [{"id":1}, {"id":2}, {"id":40102}],
            "itemTxTags": [{"id":7, "name":"Sale"}],
            "itemTx_itemTxTags": [{"itemTx_id":1, "itemTxTag_id":99}, {"itemTx_id":1, "itemTxTag_id":7}],
            "itemTxParams": [
                {"itemTx_id":1, "in_ItemDef_id":18, "outChangeQuantity":5, "inMaxQuantity":10},
                {"itemTx_id":1, "in_ItemDef_id":3000, "inMaxQuantity":1, "inMinLevel":1, "inMaxLevel":1},
                {"itemTx_id":1, "in_ItemDef_id":13, "outChangeQuantity":-3, "inMinQuantity":3, "inMaxQuantity":99},
                {"itemTx_id":40102, "in_ItemDef_id":13, "outChangeQuantity":-2}]})"));
    }
};

TEST_F(InventoryToolsTest, ListsWhatTransactionsGiveAndTake) {
    EXPECT_EQ(Tools->GetListOfEarnedTxParamsByTxId(1).size(), 1u);
    EXPECT_EQ(Tools->GetEarnedItemTxParamByTxId(1)->in_ItemDef_id, 18);
    EXPECT_EQ(Tools->ExtractSpentQuantity(*Tools->GetUsedItemTxParamByTxId(1)), 3);
    EXPECT_EQ(Tools->GetTxItemsWithBalance(1), (std::map<std::int64_t, int>{{13, -3}, {18, 5}, {3000, 0}}));
    EXPECT_FALSE(Tools->GetEarnedItemTxParamByTxId(2));
    EXPECT_EQ(Tools->GetMatchCostFromItemTx(1, 2)->outChangeQuantity, -2);
    EXPECT_TRUE(Tools->TxHasTag(1, "Sale"));
    EXPECT_FALSE(Tools->TxHasTag(1, "sale"));
    EXPECT_FALSE(Tools->TxHasTag(3, "Sale"));
}

TEST_F(InventoryToolsTest, ChecksAllBoundsOfATransaction) {
    const struct {
        int Diamonds, Treats, Level;
        bool IsOpen;
    } cases[] = {{3, 10, 1, true}, {2, 10, 1, false}, {3, 11, 1, false}, {3, 0, 0, false}, {3, 0, 2, false}};
    for (const auto& [diamonds, treats, level, isOpen] : cases) {
        Own(13, diamonds);
        Own(18, treats);
        Own(3000, 1, level);
        EXPECT_EQ(Tools->IsItemTxConstraintSatisfied(1), isOpen) << diamonds << ' ' << treats << ' ' << level;
    }
    EXPECT_TRUE(Tools->IsItemTxConstraintSatisfied(2)) << "it asks nothing";
    EXPECT_FALSE(Tools->IsItemTxConstraintSatisfied(3)) << "it doesn't exist";
}

TEST_F(InventoryToolsTest, FindsThePriceOfTheSegment) {
    const Text nobody;
    const auto rows = std::make_shared<BnStaticDataDto>();
    rows->bnRoomCost = {{1, 2, "", "DEBIT(13,4)"},  {1, 1, "", "DEBIT(13,2)"},     {1, 2, "A", "DEBIT(13,1)"},
                        {2, 2, "A", "DEBIT(13,7)"}, {3, 2, nobody, "DEBIT(13,7)"}, {4, 2, "", "a lot"}};
    Data->Update(rows);

    const struct {
        int Room, Cards;
        const char* Segment;
        int Change;  // 0: no price
    } cases[] = {
        {1, 2, "", -4}, {1, 2, "A", -1}, {1, 2, "X", -4}, {1, 1, "A", 0}, {1, 4, "", 0},
        {2, 2, "X", 0}, {3, 2, "", 0},   {4, 2, "", 0},   {5, 2, "", 0},
    };
    for (const auto& [room, cards, segment, change] : cases) {
        const auto cost = Tools->GetMatchCostFromTxProgram(room, cards, segment);
        EXPECT_EQ(cost ? cost->outChangeQuantity : 0, change) << room << ' ' << cards << ' ' << segment;
    }

    Own(13, 2);
    EXPECT_TRUE(Tools->HasMatchEntryFunds(1, 1));
    EXPECT_FALSE(Tools->HasMatchEntryFunds(1, 2));
    EXPECT_FALSE(Tools->HasMatchEntryFunds(1, 4)) << "without a price it can't be played";
}

TEST_F(InventoryToolsTest, FindsTheFirstIncompleteRoom) {
    EXPECT_EQ(Tools->GetFirstIncompleteRoomId(), 1);
    Own(200001, 3);
    EXPECT_EQ(Tools->GetFirstIncompleteRoomId(), 0);
    Player->SetBnUser(std::make_shared<BnUserDto>(BnUserDto{.level = 2}));
    Own(200002, 2);
    EXPECT_EQ(Tools->GetFirstIncompleteRoomId(), 2);
    Player->SetBnUser(std::make_shared<BnUserDto>(BnUserDto{.level = INT64_MAX}));
    EXPECT_EQ(Tools->GetFirstIncompleteRoomId(), 2);
    EXPECT_GT(InventoryTools::GetStarItemDefId(INT64_MAX), 200060);
}

TEST_F(InventoryToolsTest, DescribesEachRedeemedItem) {
    BingoLocalization texts(*Bus);
    texts.SetLocale("en-US", "id,en-US\nItem_Diamonds,Diamonds\nItem_Treats,Treats\n");
    InventoryTools::TxOutput output{
        {{.itemDeltas = {{13, 0, 5}, {18, 0, -1}, {18, 0, 2}}}, {.itemDeltas = {{13, 0, 1}}}}};
    EXPECT_EQ(Tools->GetRedeemItemDescription(texts, &output), "Diamonds x5\nTreats x2");
    EXPECT_EQ(Tools->GetItemMapFromDeltas(&output), (std::map<std::int64_t, std::int64_t>{{13, 6}, {18, 1}}));
    output.txInstanceOutputs[0].result = ItemTxResult::Failure_Unknown;
    EXPECT_EQ(Tools->GetRedeemItemDescription(texts, &output), "");
}

}  // namespace bingo
