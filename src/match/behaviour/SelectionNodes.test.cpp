#include <gmock/gmock.h>

#include "behaviour/TreeTest.h"
#include "match/MatchTest.h"

namespace bingo {

static int CountSelectable(const BingoCard& card) {
    return int(std::ranges::count_if(card.Squares, [](const BingoSquare& square) {
        return square.HasStatesAny(BingoSquareState::HasSelection);
    }));
}

TEST(SelectionNodes, HighlightUndaubedSquares) {
    TestMatch match({.Cards = 2});
    match->Cards[1].Squares[3].SetStates(BingoSquareState::DaubedUser);
    match->Cards[1].Squares[4].SetStates(BingoSquareState::DaubedFree);
    match->Cards[1].Squares[5].SetStates(BingoSquareState::HasCalledBall);
    EXPECT_EQ(TestTree("HighlightSquaresNode").Ticks(), "C");
    EXPECT_EQ(CountSelectable(match->Cards[0]), 25);
    EXPECT_EQ(CountSelectable(match->Cards[1]), 23);
    match->Cards[0].Squares[7].SetStates(BingoSquareState::DaubedUser);
    EXPECT_EQ(TestTree("UnHighlightSquaresNode").Ticks(), "C");
    EXPECT_EQ(CountSelectable(match->Cards[0]) + CountSelectable(match->Cards[1]), 0);
}

TEST(SelectionNodes, HighlightTheSelectionType) {
    TestMatch match({.Cards = 2});
    BingoCard& card = match->Cards[0];
    TestTree tree("HighlightSelectionNode BitmaskInclude=2 BitmaskExclude=64 Cancel=True");
    const auto offer = [&tree](const char* type) {
        tree.Blackboard.InsertEntry<std::string>("Selection_Type", type);
        return tree.Ticks();
    };
    EXPECT_EQ(offer(""), "C");
    EXPECT_EQ(offer("Column"), "C");
    match->TapSquare(card.Squares[12]);
    EXPECT_EQ(match->BingoGameInput.Columns.Items().front().Index, 2);

    // The second card has no called square, but that of the first one stays selectable.
    card.Squares[3].SetStates(BingoSquareState::HasCalledBall);
    card.Squares[4].SetStates(BingoSquareState::HasCalledBall | BingoSquareState::DaubedCorrectly);
    EXPECT_EQ(offer("Square"), "F");
    EXPECT_EQ(CountSelectable(card), 1);
    EXPECT_TRUE(card.IsSelecting);
    EXPECT_EQ(TestTree("UnHighlightAllNode").Ticks(), "C");
    EXPECT_EQ(CountSelectable(card), 0);
    EXPECT_FALSE(card.IsSelecting);
}

TEST(SelectionNodes, UnhighlightTheSelection) {
    TestMatch match;
    TestTree tree(R"(
        SequenceNode
          HighlightSelectionNode
          BingoSelectionNode
          UnHighlightSelectionNode)");
    tree.Blackboard.InsertEntry<std::string>("Selection_Type", "Row");
    match->TapSquare(match->Cards[0].Squares[8]);  // before rows can be selected
    EXPECT_EQ(tree.Ticks(2), "RR");
    match->TapSquare(match->Cards[0].Squares[8]);
    EXPECT_EQ(tree.Ticks(), "C");
    EXPECT_THAT(match->Cards[0].SelectionRows, testing::ElementsAre(true, true, true, false, true));

    EXPECT_EQ(tree.Ticks(), "C") << "the tap is as new as this wait";
    match.Step();
    EXPECT_EQ(tree.Ticks(), "R");
    tree.Blackboard.InsertEntry<bool>("Selection_Cancelled", true);
    EXPECT_EQ(tree.Ticks(), "F");
}

TEST(SelectionNodes, WaitForTaps) {
    TestMatch match({.Cards = 2});
    match->HopperPaused = true;
    BingoSquare& square = match->Cards[1].GetSquare(4, 2);
    TestTree any("WaitForSquareSelect");
    TestTree daubed("WaitForSquareSelect m_validateUserDaub=True");
    TestTree that("WaitForSquareIndexSelectedNode m_CardIndex=1 m_CardColumnIndex=4 m_CardRowIndex=2");
    const auto tick = [&] {
        match.Step();
        return any.Ticks() + daubed.Ticks() + that.Ticks();
    };

    match->TapSquare(square);  // before the nodes wait
    EXPECT_EQ(tick(), "FFF");
    for (TestTree* const tree : {&any, &daubed, &that})
        tree->Blackboard.InsertEntry<bool>("Invariant", true);
    EXPECT_EQ(tick(), "RRR");

    match->TapSquare(match->Cards[0].GetSquare(4, 2));
    EXPECT_EQ(tick(), "CRR") << "its number was not called";
    EXPECT_EQ(tick(), "RRR") << "a new wait begins";

    match->HopperPaused = false;
    match->BallHopper.EnqueuePresetBallBingo(square.GetValue());
    match->PullBall();
    match->HopperPaused = true;
    match->TapSquare(square);  // removes the wrong daub
    match->TapSquare(square);
    EXPECT_EQ(tick(), "CCC");
    EXPECT_EQ(daubed.Blackboard.GetEntry<BingoSquare*>("SQUARE_SELECTED", nullptr), &square);
}

}  // namespace bingo
