#include "player/BingoInventory.h"

#include "app/Events.h"
#include "player/PlayerTest.h"

namespace bingo {

class InventoryTest : public PlayerTest {
  protected:
    using Changes = InventoryDelta;
    InventoryTest() {
        Items().CacheItemTxData({.itemDefs = {{.id = 8}, {.id = 13}, {.id = 18}}});
        Own(13, 3);
        Bus->AddListener<OnInventoryUpdated>({this, &InventoryTest::Count});
    }
    void Count(const OnInventoryUpdated&) { ++Updates; }
    int Updates = 0;
};

TEST_F(InventoryTest, ChangesCountAtOnceAndAreKept) {
    Inventory->AddQuantity(13, -5);  // more than is held
    Inventory->AddQuantity(18, 2);   // never held before
    Inventory->AddQuantity(8, -2);
    Inventory->AddQuantity(99, 1);  // no such item
    Inventory->AddQuantity(13, 0);
    EXPECT_EQ(Inventory->GetQuantity(13), 0);
    EXPECT_EQ(Inventory->GetQuantity(18), 2);
    EXPECT_EQ(Inventory->GetDelta(), (Changes{{13, -3}, {18, 2}}));
    EXPECT_EQ(Updates, 3);
    EXPECT_FALSE(Inventory->HasQuantity(18, -1));

    Inventory->AddQuantity(18, INT64_MAX);
    EXPECT_EQ(Inventory->GetQuantity(18), INT32_MAX);
    Own(18, 7);
    EXPECT_EQ(Inventory->GetQuantity(18), 7) << "the services have the last word";

    Inventory->ResetDelta();
    EXPECT_EQ(Inventory->GetDelta(), Changes());
    Inventory->ReturnDelta({{13, -3}});
    EXPECT_EQ(Inventory->GetDelta(), (Changes{{13, -3}}));
}

TEST_F(InventoryTest, VirtualItemsAreNeverSent) {
    Inventory->SetQuantity(-1, 5);
    Inventory->AddQuantity(-1, -7);
    EXPECT_EQ(Inventory->GetQuantity(-1), -2);
    EXPECT_EQ(Inventory->GetDelta(), Changes());
    EXPECT_EQ(Updates, 0);
    EXPECT_THROW(Inventory->SetQuantity(13, 1000), std::logic_error);
}

}  // namespace bingo
