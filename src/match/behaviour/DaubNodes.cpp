#include "match/behaviour/MatchNode.h"

// Nodes that daub squares and call bingo.
namespace bingo {

struct DaubAllCalledNode : MatchNode {
    void Act(BingoGame& game) override { game.DaubingTool.DaubSquaresCalled(); }
};
FIELDS(DaubAllCalledNode)

// Makes a free daub, which counts even if the number wasn't called.
struct DaubSquareNode : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_SquareSelected = "SQUARE_SELECTED";

    STATUS Tick(BehaviourTree& tree) override { return Daub(tree, true); }

  protected:
    STATUS Daub(BehaviourTree& tree, bool isFreeDaub) const {
        BingoSquare* const square = tree.Get(m_SquareSelected);
        if (square)
            BingoService::Game->DaubingTool.EnqueueDaub(*square, isFreeDaub);
        return CompleteIf(square);
    }
};
FIELDS(DaubSquareNode, m_SquareSelected)

// Makes an ordinary daub, which counts only if the number was called.
struct DaubSquareByToolNode : DaubSquareNode {
    STATUS Tick(BehaviourTree& tree) override { return Daub(tree, false); }
};
FIELDS(DaubSquareByToolNode, m_SquareSelected)

struct CheckPotentialBingoNode : BehaviourTreeNode {
    KeyTo<int> m_CardIndexEntryKey = "CardIndexEntryKey";

    STATUS Tick(BehaviourTree& tree) override {
        const BingoCard* const card = FindCard(tree.Get(m_CardIndexEntryKey));
        return CompleteIf(card && card->HasUncalledBingo());
    }
};
FIELDS(CheckPotentialBingoNode, m_CardIndexEntryKey)

struct CallBingoNode : BehaviourTreeNode {
    KeyTo<int> m_CardIndexEntryKey = "CardIndexEntryKey";

    STATUS Tick(BehaviourTree& tree) override {
        BingoCard* const card = FindCard(tree.Get(m_CardIndexEntryKey));
        if (card)
            BingoService::Game->BingoGameCallHandler.OnBingoCallUser(*card, false, true);
        return CompleteIf(card);
    }
};
FIELDS(CallBingoNode, m_CardIndexEntryKey)

struct BingoAllCardsNode : MatchNode {
    void Act(BingoGame& game) override { game.DaubingTool.BingoAllCards(); }
};
FIELDS(BingoAllCardsNode)

// Lowers the count of bingos called. Despite the name, that leaves one bingo more.
struct DecrementBingosLeftNode : MatchNode {
    void Act(BingoGame& game) override {
        BingoCounter& counter = game.BingoGameStatsHandler.BingoCounter;
        counter.SetOrder(counter.BingoOrder() - 1);
    }
};
FIELDS(DecrementBingosLeftNode)

// Waits until a card has m_BingoCountMin complete patterns, won or not. Fails once "Invariant" is false, or
// if there is no such card.
struct WaitForAvailableBingoNode : BehaviourTreeNode {
    KeyTo<bool> m_TestAllCardsKey = "TestAllCardsForBingoKey";
    KeyTo<int> m_CardIndexEntryKey = "CardIndexEntryKey";  // the card to test, unless all are
    KeyTo<bool> m_Invariant = "Invariant";
    KeyTo<BingoCard*> m_BingoCard = "BingoCard";
    int m_BingoCountMin = 1;

    STATUS Tick(BehaviourTree& tree) override {
        if (!tree.Get(m_Invariant))
            return STATE_FAILED;
        const bool testAllCards = tree.Get(m_TestAllCardsKey);
        const int cardIndex = tree.Get(m_CardIndexEntryKey);
        if (!testAllCards && !FindCard(cardIndex))
            return STATE_FAILED;
        for (BingoCard& card : BingoService::Game->Cards)
            if ((testAllCards || card.Id == cardIndex) && card.GetAllBingos() >= m_BingoCountMin) {
                tree.Set(m_BingoCard, &card);
                return STATE_COMPLETE;
            }
        return STATE_RUNNING;
    }
};
FIELDS(WaitForAvailableBingoNode, m_TestAllCardsKey, m_CardIndexEntryKey, m_Invariant, m_BingoCard,
       m_BingoCountMin)

// Waits until a bingo was called on any card. Fails once "Invariant" is false.
struct WaitForBingoCalledNode : BehaviourTreeNode {
    KeyTo<int> m_BingoCalledCardIndexKey = "BingoCalledCardIndexKey";
    KeyTo<bool> m_Invariant = "Invariant";

    STATUS Tick(BehaviourTree& tree) override {
        if (!tree.Get(m_Invariant))
            return STATE_FAILED;
        for (const BingoCard& card : BingoService::Game->Cards)
            if (card.BingoCountTotal > 0) {
                tree.Set(m_BingoCalledCardIndexKey, card.Id);
                return STATE_COMPLETE;
            }
        return STATE_RUNNING;
    }
};
FIELDS(WaitForBingoCalledNode, m_BingoCalledCardIndexKey, m_Invariant)

}  // namespace bingo
