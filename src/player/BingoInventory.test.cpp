#include "player/BingoInventory.h"

#include "app/Events.h"
#include "player/PlayerTest.h"

namespace bingo {

class InventoryTest : public PlayerTest {
  protected:
    static constexpr auto Spins = BnItemDefId::SPIN, Diamonds = BnItemDefId::SOFT_CURRENCY,
                          Treats = BnItemDefId::TREATS;
    using Changes = InventoryDelta;

    InventoryTest() {
        Items().CacheItemTxData({.itemDefs = {{.id = Spins}, {.id = Diamonds}, {.id = Treats}}});
        Own(Diamonds, 3);
        Bus->AddListener<OnInventoryUpdated>({this, &InventoryTest::Count});
    }
    void Count(const OnInventoryUpdated&) { ++Updates; }
    int Updates = 0;
};

TEST_F(InventoryTest, ChangesCountAtOnceAndAreKept) {
    Inventory->AddQuantity(Diamonds, -5);  // more than is held
    Inventory->AddQuantity(Treats, 2);     // never held before
    Inventory->AddQuantity(Spins, -2);
    Inventory->AddQuantity(99, 1);  // no such item
    Inventory->AddQuantity(Diamonds, 0);
    EXPECT_EQ(Inventory->GetQuantity(Diamonds), 0);
    EXPECT_EQ(Inventory->GetQuantity(Treats), 2);
    EXPECT_EQ(Inventory->GetDelta(), (Changes{{Diamonds, -3}, {Treats, 2}}));
    EXPECT_EQ(Updates, 3);
    EXPECT_FALSE(Inventory->HasQuantity(Treats, -1));

    Inventory->AddQuantity(Treats, INT64_MAX);
    EXPECT_EQ(Inventory->GetQuantity(Treats), INT32_MAX);

    Inventory->ResetDelta();
    EXPECT_EQ(Inventory->GetDelta(), Changes());
    Own(Treats, 7);
    EXPECT_EQ(Inventory->GetQuantity(Treats), 7) << "the services have the last word";
    Inventory->ReturnDelta({{Diamonds, -3}});
    EXPECT_EQ(Inventory->GetDelta(), (Changes{{Diamonds, -3}}));
}

TEST_F(InventoryTest, VirtualItemsAreNeverSent) {
    Inventory->SetQuantity(-1, 5);
    Inventory->AddQuantity(-1, -7);
    EXPECT_EQ(Inventory->GetQuantity(-1), -2);
    EXPECT_EQ(Inventory->GetDelta(), Changes());
    EXPECT_EQ(Updates, 0);
    EXPECT_THROW(Inventory->SetQuantity(Diamonds, 1000), std::logic_error);
}

}  // namespace bingo
