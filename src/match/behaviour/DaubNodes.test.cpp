#include "behaviour/TreeTest.h"
#include "match/MatchTest.h"

namespace bingo {

TEST(DaubNodes, FreeDaubsCountOnAnyNumber) {
    TestMatch match;
    match->HopperPaused = true;
    for (const auto& [node, counts] : {std::pair("DaubSquareNode", true), {"DaubSquareByToolNode", false}}) {
        BingoSquare& square = match->Cards[0].Squares[counts];
        TestTree tree(node);
        tree.Blackboard.InsertEntry<BingoSquare*>("SQUARE_SELECTED", &square);
        EXPECT_EQ(tree.Ticks(), "C");
        EXPECT_FALSE(square.HasStatesAny(BingoSquareState::CombinedDaubed)) << "only with the next tick";
        match.Step();
        EXPECT_EQ(square.HasStatesAny(BingoSquareState::DaubedCorrectly), counts);
        EXPECT_EQ(square.HasStatesAny(BingoSquareState::DaubedUser), !counts);
    }
}

TEST(DaubNodes, WaitForBingosWhileInvariantHolds) {
    TestMatch match({.Cards = 3});
    TestTree available("WaitForAvailableBingoNode m_BingoCountMin=2");
    TestTree called("WaitForBingoCalledNode");
    for (TestTree* const tree : {&available, &called}) {
        tree->Blackboard.InsertEntry<bool>("TestAllCardsForBingoKey", true);
        EXPECT_EQ(tree->Ticks(), "F");
        tree->Blackboard.InsertEntry<bool>("Invariant", true);
        EXPECT_EQ(tree->Ticks(), "R");
    }

    TestTree fourth("WaitForAvailableBingoNode");
    fourth.Blackboard.InsertEntry<bool>("Invariant", true);
    fourth.Blackboard.InsertEntry<int>("CardIndexEntryKey", 3);
    EXPECT_EQ(fourth.Ticks(), "F") << "it would wait for ever";

    // Daubs the first two columns of the last two cards.
    for (BingoCard& card : match->Cards.subspan(1)) {
        for (int index = 0; index < 10; ++index)
            match->DaubingTool.Daub(card.Squares[index], true);
        EXPECT_EQ(called.Ticks(), "R");
    }
    EXPECT_EQ(available.Ticks(), "C");
    EXPECT_EQ(available.Blackboard.GetEntry<BingoCard*>("BingoCard", nullptr), &match->Cards[1]);

    TestTree call("SequenceNode\n  CheckPotentialBingoNode\n  CallBingoNode");
    EXPECT_EQ(call.Ticks(), "F") << "there is none on the first card";
    call.Blackboard.InsertEntry<int>("CardIndexEntryKey", 2);
    EXPECT_EQ(call.Ticks(2), "CF");
    EXPECT_EQ(called.Ticks(), "C");
    EXPECT_EQ(called.Blackboard.GetEntry<int>("BingoCalledCardIndexKey", 0), 2);
    EXPECT_EQ(match->BingoGameStatsHandler.BingoCounter.BingoOrder(), 2);
    EXPECT_EQ(TestTree("DecrementBingosLeftNode").Ticks(), "C");
    EXPECT_EQ(match->BingoGameStatsHandler.BingoCounter.BingoOrder(), 1);
}

}  // namespace bingo
