#include "app/WorldStateKeys.h"
#include "behaviour/TreeTest.h"
#include "match/MatchTest.h"

namespace bingo {

TEST(MatchNodes, DieTargetIsAPercentage) {
    TestMatch match;
    TestTree tree("RollDieNode");
    EXPECT_EQ(tree.Ticks(100), std::string(100, 'F'));
    tree.Blackboard.InsertEntry<int>("DIE_TARGET", 100);
    EXPECT_EQ(tree.Ticks(100), std::string(100, 'C'));
}

TEST(MatchNodes, ItemsAreDrawnUntilNoneIsLeft) {
    TestMatch match;
    TestTree tree("SelectRandomItemFromListNode");
    EXPECT_EQ(tree.Ticks(), "F") << "there is no list";
    tree.Blackboard.InsertEntry<BlackboardList>("Item_List",
                                                std::make_shared<std::vector<std::any>>(3, std::any(7)));
    EXPECT_EQ(tree.Ticks(4), "CCCF");
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("Random_Item_Selected", 0), 7);
}

TEST(MatchNodes, ChildIsTickedForEachCard) {
    TestMatch match({.Cards = 3});
    TestTree tree(R"(
        LoopBingoCardsDecorator
          DecrementNode m_EntryKey=Ticks m_Offset=1)");
    EXPECT_EQ(tree.Ticks(), "C");
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("Ticks", 0), 3);
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("CARD_ID_LOOP", 0), 2);
}

TEST(MatchNodes, CheckTheStateOfTheMatch) {
    const Registered<Blackboard> worldState{BingoService::WorldState};
    TestTree tree("CheckBingoGameStateNode m_IsSetup=True m_IsGamePlay=True");
    TestTree waiting("CheckBingoGameStateNode m_IsGamePlay=True m_ReturnRunningOnFail=True");
    EXPECT_EQ(tree.Ticks() + waiting.Ticks(), "FR");
    BingoService::WorldState->InsertEntry(WorldStateKeys::GAMESTATE_ACTUAL, "bingoGameStateHasSetup");
    EXPECT_EQ(tree.Ticks() + waiting.Ticks(), "CR");
    BingoService::WorldState->InsertEntry(WorldStateKeys::GAMESTATE_ACTUAL, "bingoGameStatePlay");
    EXPECT_EQ(tree.Ticks() + waiting.Ticks(), "CC");
}

TEST(MatchNodes, FireAPowerPlayWhenTheMeterIsFull) {
    TestMatch match;
    match.PowerPlays.PowerPlays = {{.id = 7}};
    match.Inventory.Quantities[BnItemDefId::TREATS] = 1;
    TestMatchOptions options;
    options.Tuning.PowerPlayMeter = std::make_shared<BnPowerPlayMeterDto>(
        BnPowerPlayMeterDto{{7}, BnItemDefId::TREATS, BnItemDefId::SOFT_CURRENCY, 1});
    match.SetUp(options);

    TestTree tree("SequenceNode\n  WaitForFullHeatNode\n  HasFullMeterNode\n  ActivateTreatNode");
    EXPECT_EQ(tree.Ticks(), "R");
    match->PowerPlayMeter.HeatCollector.Fill();
    EXPECT_EQ(tree.Ticks(), "F") << "the meter has not seen it yet";
    match.Step();
    EXPECT_EQ(tree.Ticks(2), "CC") << "once is enough";
    EXPECT_EQ(match->PowerPlayMeter.Icons()[0].State, PowerPlayState::ACTIVATED);
    for (const char* const index : {"-1", "1", "3"})
        EXPECT_EQ(TestTree(std::string("ActivateTreatNode m_TreatToUseIndex=") + index).Ticks(), "F");
}

}  // namespace bingo
