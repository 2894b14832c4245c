#include "player/InventoryTools.h"

#include <gtest/gtest.h>

#include "app/BingoService.h"
#include "online/clients/StaticData.h"
#include "online/records/BnStaticData.h"

namespace bingo {

TEST(InventoryTools, FindsThePriceOfTheSegment) {
    const Text nobody;
    const auto rows = std::make_shared<BnStaticDataDto>();
    rows->bnRoomCost = {{1, 2, "", "DEBIT(13,4)"},  {1, 1, "", "DEBIT(13,2)"},     {1, 2, "A", "DEBIT(13,1)"},
                        {2, 2, "A", "DEBIT(13,7)"}, {3, 2, nobody, "DEBIT(13,7)"}, {4, 2, "", "a lot"}};
    Registered<StaticData> data{BingoService::Data};
    data->Update(rows);

    const struct {
        int Room, Cards;
        const char* Segment;
        int Change;  // 0: no price
    } cases[] = {
        {1, 2, "", -4}, {1, 2, "A", -1}, {1, 2, "X", -4}, {1, 1, "A", 0}, {1, 4, "", 0},
        {2, 2, "X", 0}, {3, 2, "", 0},   {4, 2, "", 0},   {5, 2, "", 0},
    };
    for (const auto& [room, cards, segment, change] : cases) {
        const auto cost = InventoryTools::GetMatchCostFromTxProgram(room, cards, segment);
        EXPECT_EQ(cost ? cost->outChangeQuantity : 0, change) << room << ' ' << cards << ' ' << segment;
    }
}

}  // namespace bingo
