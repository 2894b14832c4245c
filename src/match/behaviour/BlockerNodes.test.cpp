#include "behaviour/TreeTest.h"
#include "match/MatchTest.h"
#include "match/behaviour/MatchNode.h"

namespace bingo {

// Puts sand in the middle of the first card.
class BlockerNodes : public testing::Test {
  protected:
    BlockerNodes() {
        Match->HopperPaused = true;
        Match->BlockerManager.CreateBlocker(Card.Squares[12], 1);
        Match.Step();
    }
    TestTree SandTree(const std::string& outline) {
        TestTree tree(outline);
        tree.Blackboard.Cascade(Match->BlockerManager.GetOnSquare(Card.Squares[12])->Tree->Blackboard);
        return tree;
    }

    TestMatch Match{{.Cards = 2}};
    BingoCard& Card = Match->Cards[0];
};

TEST_F(BlockerNodes, AreHitFromTheChosenDirections) {
    const std::pair<std::string, std::vector<int>> cases[] = {
        {"", {7, 11, 13, 17}},
        {"m_AttackOrthogonal=False m_AttackDirect=True", {12}},
        {"m_AttackOrthogonal=False m_AttackDiagonal=True", {6, 8, 16, 18}}};
    for (const auto& [members, expected] : cases) {
        TestTree tree = SandTree("CheckDaubProximity " + members);
        std::vector<int> hits;
        for (BingoSquare* const square : GetSquares(Match->Cards)) {
            tree.Blackboard.InsertEntry<BingoSquare*>("SQUARE_SELECTED", square);
            if (tree.Ticks() == "C")
                hits.push_back(square->CardSquareIndex);
        }
        EXPECT_EQ(hits, expected) << members;
    }
}

TEST_F(BlockerNodes, MoveOnlyToAllowedSquares) {
    TestTree tree = SandTree("MoveBlockerNode m_InvalidSquareStatesMask=2");
    for (BingoSquare& square : Card.Squares)
        square.SetStates(BingoSquareState::HasCalledBall);
    EXPECT_EQ(tree.Ticks(), "F");
    Card.Squares[3].UnsetStates(BingoSquareState::HasCalledBall);
    EXPECT_EQ(tree.Ticks(2), "CF");
    EXPECT_TRUE(Match->BlockerManager.GetOnSquare(Card.Squares[3]));
    EXPECT_FALSE(Card.Squares[12].HasStatesAny(BingoSquareState::CombinedBlocker));
}

TEST_F(BlockerNodes, ChangeTheirNumberOncePerBingo) {
    TestTree tree = SandTree("SequenceNode\n  CheckIfBlockerCardHasNewBingo\n  SetNewNumberOnSquareNode");
    const int number = Card.Squares[12].GetValue();
    const auto makeBingo = [this](BingoCard& card) {
        for (int index = 0; index < 5; ++index)
            Match->DaubingTool.Daub(card.Squares[index], true);
        EXPECT_EQ(TestTree("BingoAllCardsNode").Ticks(), "C");
    };
    makeBingo(Match->Cards[1]);
    EXPECT_EQ(tree.Ticks(), "F");
    makeBingo(Card);
    EXPECT_EQ(tree.Ticks(2), "CF");
    EXPECT_NE(Card.Squares[12].GetValue(), number);
}

}  // namespace bingo
