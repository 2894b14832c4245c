#include "behaviour/TreeTest.h"
#include "match/MatchTest.h"

namespace bingo {

TEST(MatchNodes, DieHasAChanceInAHundred) {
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

}  // namespace bingo
