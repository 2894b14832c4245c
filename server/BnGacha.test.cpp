#include "online/records/BnGacha.h"

#include "server/ServerTest.h"

namespace bingo {
namespace {

constexpr std::int64_t Diamonds = 13, Spins = 8;

class BnGachaTest : public ServerTest {
  protected:
    void Give(std::int64_t itemDefId, int quantity) {
        Server.Items.SetQuantity(Player.Id, itemDefId, quantity);
    }
    ItemTxResult Run(std::int64_t itemTxId) {
        const RunItemTxRequest request{.id = std::to_string(itemTxId), .version = 1, .runCount = 1};
        return Ask(request).txOutput->txInstanceOutputs.at(0).result;
    }
    static std::int64_t Prize(const BnGachaRewardResponse& answer) {
        return answer.TxOutputReward->txInstanceOutputs.at(0).itemsChanged.at(0).itemDef_id;
    }
};

TEST_F(BnGachaTest, ARefusalCostsNothing) {
    Give(3004, 1);
    Give(Diamonds, 9);
    const std::pair<BnGachaRewardRequest, const char*> cases[] = {
        {{3001, 21, 200}, "Failure_InvalidTargetSection"},  // a lost character has layout 0
        {{3004, 21, 0}, "Failure_InvalidTargetSection"},    // a found character has another layout
        {{3004, 21, 200}, "Failure_InvalidTargetSection"},  // a character with three items has layout 300
        {{3999, 21, 0}, "Failure_Unknown"},
        {{Diamonds, 21, 0}, "Failure_Unknown"},
        {{3001, 7000, 0}, "Failure_Unknown"},  // would pay the player
        {{3001, 22, 0}, "Failure_CannotAfford"}};
    for (const auto& [request, result] : cases)
        EXPECT_EQ(Ask(request).Result, result) << ToJson(request);
    EXPECT_EQ(Owned(Diamonds), 9);
    EXPECT_EQ(Owned(Spins), 1);
}

TEST_F(BnGachaTest, PaysTheShownSectionWithEqualChances) {
    constexpr int Each = 50;
    Give(3006, 1);
    Give(Diamonds, 100000);
    const auto rows = BnGachaTools::WheelLayoutCollection(Content->StaticData->bnGachaItem).At(400);
    std::vector<std::int64_t> prizes;
    for (std::int64_t item = 4014; const BnGachaItemDto& row : rows)
        prizes.push_back(row.itemDefId != 0 ? row.itemDefId : item++);

    std::array<int, 16> counts{};
    std::map<std::int64_t, int> expected{{Diamonds, 100000}, {18, Owned(18)}, {Spins, Owned(Spins)}};
    for (int spin = 0; spin < 16 * Each; ++spin) {
        const BnGachaRewardResponse answer = Ask(BnGachaRewardRequest{3006, 22, 400});
        ASSERT_EQ(answer.Result, "Success");
        ++counts.at(answer.TargetSection);
        ASSERT_EQ(ToJson(*answer.GachaItem), ToJson(rows[answer.TargetSection]));
        ASSERT_EQ(Prize(answer), prizes[answer.TargetSection]);
        expected[Diamonds] -= 10;
        expected[Prize(answer)] += answer.GachaItem->quantity;
    }
    for (const auto& [item, quantity] : expected)
        EXPECT_EQ(Owned(item), quantity) << item;
    double chiSquare = 0;
    for (const int count : counts)
        chiSquare += double(count - Each) * (count - Each) / Each;
    EXPECT_LT(chiSquare, 57) << "which a fair wheel exceeds once in a million";
}

TEST_F(BnGachaTest, FindsCharactersAndReportsPrizesBeyondTheMaximum) {
    Give(Diamonds, 100000);
    Give(18, INT32_MAX);
    bool hasWonTreats = false;
    for (std::int64_t character = 3000; character <= 3006; ++character)
        while (Owned(character) == 0) {
            const BnGachaRewardResponse answer = Ask(BnGachaRewardRequest{character, 21, 0});
            ASSERT_EQ(Prize(answer),
                      answer.GachaItem->itemDefId != 0 ? answer.GachaItem->itemDefId : character);
            hasWonTreats |= Prize(answer) == 18;
            if (!hasWonTreats)  // all may be found before any treats are won: then lose this character again
                Server.Items.SetQuantity(Player.Id, character, 0);
        }
    EXPECT_EQ(Server.Items.Get(Player.Id, 3006).level, 0);
}

TEST_F(BnGachaTest, SellsAndRescuesOnlyFoundCharacters) {
    for (const std::int64_t closed : {2001, 4002, 5002, 6002})
        EXPECT_EQ(Run(closed), ItemTxResult::Failure_NotAuthorized) << closed;
    Give(3001, 1);
    EXPECT_EQ(Run(6002), ItemTxResult::Success);
    EXPECT_EQ(Run(3001), ItemTxResult::Failure_RequirementsNotMet);
    Give(4003, 2);
    EXPECT_EQ(Run(3001), ItemTxResult::Success);
    EXPECT_EQ(Run(6002), ItemTxResult::Success);
    EXPECT_EQ(Run(3001), ItemTxResult::Failure_RequirementsNotMet) << "only once";
    EXPECT_EQ(Owned(Diamonds), 240 - 15 + 20 - 15);
    EXPECT_EQ(Owned(4003), 2) << "its items stay";
}

}  // namespace
}  // namespace bingo
