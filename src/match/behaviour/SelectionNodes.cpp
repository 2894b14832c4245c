#include "match/behaviour/MatchNode.h"

// Nodes that show the player what can be selected, and wait for the selection.
namespace bingo {

struct HighlightSquaresNode : MatchNode {
    void Act(BingoGame& game) override {
        constexpr int Daubed = BingoSquareState::DaubedFree | BingoSquareState::DaubedUser |
                               BingoSquareState::DaubedFlipper | BingoSquareState::HasBingo;
        for (BingoSquare* const square : GetSquares(game.Cards))
            if (!square->HasStatesAny(Daubed))
                square->SetSelection(true);
    }
};
FIELDS(HighlightSquaresNode)

struct UnHighlightSquaresNode : MatchNode {
    void Act(BingoGame& game) override {
        for (BingoSquare* const square : GetSquares(game.Cards))
            square->SetSelection(false);
    }
};
FIELDS(UnHighlightSquaresNode)

struct UnHighlightAllNode : MatchNode {
    void Act(BingoGame& game) override {
        for (BingoCard& card : game.Cards)
            card.UnsetSelectionState();
    }
};
FIELDS(UnHighlightAllNode)

// Does nothing and completes, where an unknown node would fail.
struct HighlightBallNode : BehaviourTreeNode {};
FIELDS(HighlightBallNode)

struct EnableCardColliderNode : BehaviourTreeNode {
    KeyTo<int> m_CardIndexKey = "CARD_ID_LAST_SELECTED";
    bool m_Enable = false;

    STATUS Tick(BehaviourTree& tree) override {
        BingoCard* const card = FindCard(tree.Get(m_CardIndexKey));
        if (card)
            card->SetSelectionState(BingoCardSelection::Card, m_Enable);
        return CompleteIf(card);
    }
};
FIELDS(EnableCardColliderNode, m_CardIndexKey, m_Enable)

// Makes all cards, rows or columns selectable, or the squares that pass the filter. With Cancel, a card
// without any such square cancels the power play, and the node fails.
struct HighlightSelectionNode : SquareFilterNode {
    KeyTo<int> m_PowerPlayMeterIconIndex = "POWER_PLAY_METER_ICON_INDEX";
    KeyTo<std::string> m_SelectionType = "Selection_Type";
    bool Cancel = false;

    STATUS Tick(BehaviourTree& tree) override {
        BingoGame& game = *BingoService::Game;
        const auto type = FromText<BingoCardSelection>(tree.Get(m_SelectionType));
        if (!type)
            return STATE_COMPLETE;
        for (BingoCard& card : game.Cards) {
            if (*type != BingoCardSelection::Square)
                card.SetSelectionState(*type, true);
            else if (!HighlightSquares(card) && Cancel) {
                if (const int iconIndex = tree.Get(m_PowerPlayMeterIconIndex); HasIcon(iconIndex))
                    game.PowerPlayMeter.CancelIcon(iconIndex);
                return STATE_FAILED;
            }
        }
        return STATE_COMPLETE;
    }

  private:
    bool HighlightSquares(BingoCard& card) const {
        const SquareList squares = Filter(GetSquares(card));
        for (const BingoSquare* const square : squares)
            card.SetSelectionState(BingoCardSelection::Square, square->CardSquareIndex, true);
        return !squares.empty();
    }
};
FIELDS(HighlightSelectionNode, BitmaskInclude, BitmaskExclude, m_PowerPlayMeterIconIndex, m_SelectionType,
       Cancel)

// Makes the selected square, row, column or card unselectable again. Fails if none was selected.
struct UnHighlightSelectionNode : BehaviourTreeNode {
    KeyTo<std::string> m_SelectionType = "Selection_Type";
    BlackboardKey m_ObjectSelected = "Object_Selected";  // a CardSelection

    STATUS Tick(BehaviourTree& tree) override {
        const auto type = FromText<BingoCardSelection>(tree.Get(m_SelectionType));
        const auto* const selected = std::any_cast<CardSelection>(&tree.Get(m_ObjectSelected));
        BingoCard* const card = selected ? FindCard(selected->CardId) : nullptr;
        if (!type || !card ||
            (*type != BingoCardSelection::Square && selected->Index >= BingoCard::NumberRows))
            return STATE_FAILED;
        if (*type == BingoCardSelection::Card)
            card->SetSelectionState(*type, false);
        else
            card->SetSelectionState(*type, selected->Index, false);
        return STATE_COMPLETE;
    }
};
FIELDS(UnHighlightSelectionNode, m_SelectionType, m_ObjectSelected)

// Waits until the player selects something of the type. Fails once "Selection_Cancelled" is true.
struct BingoSelectionNode : BehaviourTreeNode {
    KeyTo<std::string> m_SelectionType = "Selection_Type";
    BlackboardKey m_ObjectSelected = "Object_Selected";  // a CardSelection
    KeyTo<bool> m_SelectionCancelled = "Selection_Cancelled";

    STATUS Tick(BehaviourTree& tree) override {
        if (tree.Get(m_SelectionCancelled)) {
            BingoGameInput::ResetFrame(_frame);
            return STATE_FAILED;
        }
        BingoService::Game->BingoGameInput.InitFrame(_frame);
        const auto type = FromText<BingoCardSelection>(tree.Get(m_SelectionType));
        if (!type || !GetSelection(*type).IsFreshTo(_frame))
            return STATE_RUNNING;
        tree.Set(m_ObjectSelected, GetSelection(*type).Items().front());
        BingoGameInput::ResetFrame(_frame);
        return STATE_COMPLETE;
    }

  private:
    int _frame = BingoGameInput::FrameInvalid;
};
FIELDS(BingoSelectionNode, m_SelectionType, m_ObjectSelected, m_SelectionCancelled)

// Waits until the player taps a square that Accept allows. Fails once "Invariant" is false.
struct WaitForSquareNode : BehaviourTreeNode {
    KeyTo<bool> m_Invariant = "Invariant";

    STATUS Tick(BehaviourTree& tree) override {
        const BingoGameInput& input = BingoService::Game->BingoGameInput;
        if (!tree.Get(m_Invariant)) {
            BingoGameInput::ResetFrame(_frame);
            return STATE_FAILED;
        }
        input.InitFrame(_frame);
        if (!input.Squares.IsFreshTo(_frame) || !Accept(tree, GetSquare(input.Squares.Items().front())))
            return STATE_RUNNING;
        BingoGameInput::ResetFrame(_frame);
        return STATE_COMPLETE;
    }
    virtual bool Accept(BehaviourTree& tree, BingoSquare& square) = 0;

  private:
    int _frame = BingoGameInput::FrameInvalid;
};

// Waits for a tap on any square or, with m_validateUserDaub, on a correctly daubed one.
struct WaitForSquareSelect : WaitForSquareNode {
    KeyTo<BingoSquare*> m_SquareSelected = "SQUARE_SELECTED";
    bool m_validateUserDaub = false;

    bool Accept(BehaviourTree& tree, BingoSquare& square) override {
        constexpr int Daubed = BingoSquareState::DaubedUser | BingoSquareState::HasCalledBall |
                               BingoSquareState::DaubedCorrectly;
        if (m_validateUserDaub && !square.HasStatesAll(Daubed))
            return false;
        tree.Set(m_SquareSelected, &square);
        return true;
    }
};
FIELDS(WaitForSquareSelect, m_Invariant, m_SquareSelected, m_validateUserDaub)

struct WaitForSquareIndexSelectedNode : WaitForSquareNode {
    int m_CardIndex = 0;
    int m_CardColumnIndex = 0;
    int m_CardRowIndex = 0;

    bool Accept(BehaviourTree&, BingoSquare& square) override {
        return square.Card->Id == m_CardIndex && square.GetColumn() == m_CardColumnIndex &&
               square.GetRow() == m_CardRowIndex;
    }
};
FIELDS(WaitForSquareIndexSelectedNode, m_Invariant, m_CardIndex, m_CardColumnIndex, m_CardRowIndex)

}  // namespace bingo
