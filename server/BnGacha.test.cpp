#include "online/records/BnGacha.h"

#include "server/ServerTest.h"

namespace bingo {
namespace {

using namespace ShippedItems;
using Offset = BnItemTxIdOffset;
constexpr auto Spins = BnItemDefId::SPIN;
constexpr auto SpinForLost = BnItemTxId::BuySpinDiamondsCharacterLost,
               SpinForFound = BnItemTxId::BuySpinDiamondsCharacterFound;

class BnGachaTest : public ServerTest {
  protected:
    void Give(std::int64_t itemDefId, int quantity) {
        Server.Items.SetQuantity(Player.Id, itemDefId, quantity);
    }
    ItemTxResult Run(std::int64_t itemTxId) {
        const RunItemTxRequest request{.id = std::to_string(itemTxId), .version = 1, .runCount = 1};
        return Ask(request).txOutput->txInstanceOutputs.at(0).result;
    }
    static std::int64_t Prize(const BnGachaRewardResponse& response) {
        return response.TxOutputReward->txInstanceOutputs.at(0).itemsChanged.at(0).itemDef_id;
    }
};

TEST_F(BnGachaTest, ARefusalCostsNothing) {
    Give(Rabbit, 1);
    Give(Diamonds, 9);
    const std::pair<BnGachaRewardRequest, const char*> cases[] = {
        {{Badger, SpinForLost, 200}, "Failure_InvalidTargetSection"},  // a lost character has layout 0
        {{Rabbit, SpinForLost, 0}, "Failure_InvalidTargetSection"},    // a found character has another layout
        {{Rabbit, SpinForLost, 200}, "Failure_InvalidTargetSection"},  // its three items have layout 300
        {{3999, SpinForLost, 0}, "Failure_Unknown"},
        {{Diamonds, SpinForLost, 0}, "Failure_Unknown"},
        {{Badger, 7000, 0}, "Failure_Unknown"},  // would pay the player
        {{Badger, SpinForFound, 0}, "Failure_CannotAfford"}};
    for (const auto& [request, result] : cases)
        EXPECT_EQ(Ask(request).Result, result) << ToJson(request);
    EXPECT_EQ(Owned(Diamonds), 9);
    EXPECT_EQ(Owned(Spins), 1);
}

TEST_F(BnGachaTest, PaysTheShownSectionWithEqualChances) {
    constexpr int Each = 50;
    Give(Squirrel, 1);
    Give(Diamonds, 100000);
    const auto rows = BnGachaTools::WheelLayoutCollection(Content->StaticData->bnGachaItem).At(400);
    std::vector<std::int64_t> prizes;
    for (std::int64_t item = 4014; const BnGachaItemDto& row : rows)
        prizes.push_back(row.itemDefId != 0 ? row.itemDefId : item++);

    std::array<int, 16> counts{};
    std::map<std::int64_t, int> expected{{Diamonds, 100000}, {Treats, Owned(Treats)}, {Spins, Owned(Spins)}};
    for (int spin = 0; spin < 16 * Each; ++spin) {
        const BnGachaRewardResponse response = Ask(BnGachaRewardRequest{Squirrel, SpinForFound, 400});
        ASSERT_EQ(response.Result, "Success");
        ++counts.at(response.TargetSection);
        ASSERT_EQ(ToJson(*response.GachaItem), ToJson(rows[response.TargetSection]));
        ASSERT_EQ(Prize(response), prizes[response.TargetSection]);
        expected[Diamonds] -= 10;
        expected[Prize(response)] += response.GachaItem->quantity;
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
    Give(Treats, INT32_MAX);
    bool hasWonTreats = false;
    for (std::int64_t character = Panda; character <= Squirrel; ++character)
        while (Owned(character) == 0) {
            const BnGachaRewardResponse response = Ask(BnGachaRewardRequest{character, SpinForLost, 0});
            ASSERT_EQ(Prize(response),
                      response.GachaItem->itemDefId != 0 ? response.GachaItem->itemDefId : character);
            hasWonTreats |= Prize(response) == Treats;
            if (!hasWonTreats)  // spin for this character until treats have been won, too
                Server.Items.SetQuantity(Player.Id, character, 0);
        }
    EXPECT_EQ(Server.Items.Get(Player.Id, Squirrel).level, 0) << "found, not rescued";
}

TEST_F(BnGachaTest, SellsAndRescuesOnlyFoundCharacters) {
    constexpr auto Rescue = Offset::CharacterRescueOffset + 1,
                   BuyBlanket = Offset::CollectionPurchaseOffset + 2;
    for (const std::int64_t closed : {Offset::CharacterFoundOffset + 1, Offset::CollectionGiftOffset + 2,
                                      Offset::CollectionRemoveOffset + 2, BuyBlanket})
        EXPECT_EQ(Run(closed), ItemTxResult::Failure_NotAuthorized) << closed;
    Give(Badger, 1);
    Player.Progress = "0";
    EXPECT_EQ(Run(BuyBlanket), ItemTxResult::Success);
    EXPECT_EQ(Run(BuyBlanket), ItemTxResult::Failure_RequirementsNotMet) << "another device has bought it";
    Player.Progress = "";
    EXPECT_EQ(Run(Rescue), ItemTxResult::Failure_RequirementsNotMet);
    Give(Lamp, 2);
    EXPECT_EQ(Run(Rescue), ItemTxResult::Success);
    EXPECT_EQ(Run(BuyBlanket), ItemTxResult::Success);
    EXPECT_EQ(Run(Rescue), ItemTxResult::Failure_RequirementsNotMet) << "only once";
    EXPECT_EQ(Owned(Diamonds), 240 - 15 + 20 - 15);
    EXPECT_EQ(Owned(Lamp), 2) << "its items stay";
}

}  // namespace
}  // namespace bingo
