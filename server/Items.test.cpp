#include "server/ServerTest.h"

namespace bingo {

using ItemsTest = ServerTest;
using namespace ShippedItems;
constexpr auto Slots = BnItemDefId::TeamSlot;

TEST_F(ItemsTest, ChangesAreAtomic) {
    const std::string before = ToJson(Server.Items.GetAll(Player.Id));
    for (const ItemChange& wrong : {ItemChange{Slots, -2}, {Slots, INT64_MIN}, {Slots, 0, -1}, {123456, 1}})
        EXPECT_FALSE(Succeeded(Server.Items.Change(Player.Id, {{Diamonds, 10}, wrong})));
    EXPECT_EQ(ToJson(Server.Items.GetAll(Player.Id)), before);
}

TEST_F(ItemsTest, OutputsListRealChanges) {
    const ItemInstanceDto diamonds = Server.Items.Get(Player.Id, Diamonds);
    const TxOutput output = Server.Items.Change(
        Player.Id, {{Slots, INT64_MAX}, {Diamonds, -200}, {BnItemDefId::SPIN, 0}, {Diamonds, -40}});
    ASSERT_TRUE(Succeeded(output));
    ASSERT_EQ(output->txInstanceOutputs.size(), 1u);
    const auto& [changed, deltas, result] = output->txInstanceOutputs.front();
    EXPECT_THAT(deltas, testing::ElementsAre(testing::FieldsAre(Slots, changed.at(0).id, 2),
                                             testing::FieldsAre(Diamonds, diamonds.id, -240)));
    ASSERT_EQ(changed.size(), 3u);
    EXPECT_EQ(changed[1].quantity, 0);
    EXPECT_EQ(changed[1].changeNumber, diamonds.changeNumber + 1);
    EXPECT_EQ(ToJson(changed[1]), ToJson(Server.Items.Get(Player.Id, Diamonds)));
    EXPECT_EQ(Server.Items.Get(NewPlayer().Id, Diamonds).quantity, 240);
}

TEST_F(ItemsTest, EachRunChecksItsBounds) {
    const auto rescue = BnItemTxIdOffset::CharacterRescueOffset + 1;
    Server.Items.Change(Player.Id, {{Badger, 1}, {Blanket, 2}});
    const TxOutput refusal = Server.Items.Run(Player.Id, rescue);
    EXPECT_FALSE(Succeeded(refusal));
    EXPECT_THAT(refusal->txInstanceOutputs.front().itemsChanged,
                testing::Contains(testing::Field(&ItemInstanceDto::quantity, 2)))
        << "the game may not know the quantities";
    Server.Items.Change(Player.Id, {{Lamp, 2}});
    EXPECT_FALSE(Succeeded(Server.Items.Run(Player.Id, rescue, 2)));
    EXPECT_EQ(Owned(Blanket), 2);

    EXPECT_TRUE(Succeeded(Server.Items.Run(Player.Id, rescue)));
    EXPECT_EQ(Server.Items.Get(Player.Id, Badger).level, 1);
    EXPECT_FALSE(Succeeded(Server.Items.Run(Player.Id, rescue)));
    EXPECT_EQ(Owned(Diamonds), 260);
}

}  // namespace bingo
