#include "powerplay/PowerPlayManager.h"

#include <gtest/gtest.h>

#include "match/MatchTest.h"

namespace bingo {

TEST(PowerPlayManager, RunsPassivePowerPlaysInTurn) {
    TestMatch match;
    match.PowerPlays.PowerPlays = {{.id = 1, .characterId = 3001, .behaviourId = 101, .isPassive = true},
                                   {.id = 2, .characterId = 3002, .behaviourId = 102},
                                   {.id = 3, .characterId = 3003, .behaviourId = 103, .isPassive = true},
                                   {.id = 4, .characterId = 3004, .behaviourId = 999, .isPassive = true}};
    for (const int id : {101, 102, 103})
        match.AddTree(id, "Passive" + std::to_string(id),
                      R"({
            "Nodes": [{"Id": 0, "TypeName": "SequenceNode"},
                      {"Id": 1, "TypeName": "WaitFramesNode",
                       "FieldNames": ["numFramesToWait"], "FieldValues": ["1"]},
                      {"Id": 2, "TypeName": "InventoryAddQuantityNode",
                       "FieldNames": ["m_ItemId", "m_ItemQuantity"], "FieldValues": [")" +
                          std::to_string(id) + R"(", "1"]}],
            "Connections": {"Parents": [0, 0], "Children": [1, 2]}})");
    const Registered<TestInventory, IBingoInventory> inventory{BingoService::Inventory};

    PowerPlayManager manager(match.Behaviours, match.PowerPlays);
    EXPECT_FALSE(manager.HasBehaviours());
    manager.ApplyEffects({3001});  // for a match that is broken off
    manager.ApplyEffects({3001, 3002, 3003, 3004, 3005});
    int ticks = 0;
    for (; manager.HasBehaviours(); ++ticks) {
        manager.Tick();
        if (BingoService::Inventory->GetQuantity(103) > 0)
            EXPECT_EQ(BingoService::Inventory->GetQuantity(101), 1);
    }
    EXPECT_EQ(ticks, 1 + 2 + 2);  // the first tick only takes the first tree
    EXPECT_EQ(BingoService::Inventory->GetQuantity(102), 0);
    EXPECT_EQ(BingoService::Inventory->GetQuantity(103), 1);
}

TEST(PowerPlayManager, PassivePowerPlaysCantWaitForAChoice) {
    TestMatch match;
    match.AddTree(101, "PowerPlayDaubChosen");
    PowerPlayManager manager(match.Behaviours, match.PowerPlays);
    ASSERT_TRUE(manager.ApplyBehaviour(101));
    manager.Tick();
    manager.Tick();
    EXPECT_FALSE(manager.HasBehaviours());
    EXPECT_FALSE(match->Cards[0].IsSelecting);
}

}  // namespace bingo
