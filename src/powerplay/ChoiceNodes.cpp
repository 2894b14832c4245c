#include "powerplay/CardLines.h"

// Nodes that let the player select the target of a power play. Selecting fails once "Selection_Cancelled" is
// true.
namespace bingo {

// Waits until the player selects something of "Selection_Type": a square that passes, a card, or a row or
// column, which is stored as a list of its squares.
struct PPGetPlayerSelectionNode : SquareFilterNode {
    KeyTo<std::string> m_SelectionType = "Selection_Type";
    KeyTo<bool> m_SelectionCancelled = "Selection_Cancelled";
    KeyTo<BlackboardList> m_RowSelected = "Row_Selected";
    KeyTo<BlackboardList> m_ColumnSelected = "Column_Selected";
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";
    KeyTo<BingoCard*> m_CardSelected = "Card_Selected";

    STATUS Tick(BehaviourTree& tree) override {
        BingoService::Game->BingoGameInput.InitFrame(_frame);
        const bool isCancelled = tree.Get(m_SelectionCancelled);
        if (!isCancelled && !TakeSelection(tree))
            return STATE_RUNNING;
        BingoGameInput::ResetFrame(_frame);
        return CompleteIf(!isCancelled);
    }

  private:
    bool TakeSelection(BehaviourTree& tree) const {
        const auto type = FromText<BingoCardSelection>(tree.Get(m_SelectionType));
        if (!type || !GetSelection(*type).IsFreshTo(_frame))
            return false;
        const CardSelection chosen = GetSelection(*type).Items().front();
        BingoCard& card = BingoService::Game->Cards[chosen.CardId];
        switch (*type) {
            case BingoCardSelection::Square:
                if (!Passes(GetSquare(chosen)))
                    return false;
                tree.Set(m_SquareSelected, &GetSquare(chosen));
                break;
            case BingoCardSelection::Row:
                tree.Set(m_RowSelected, MakeList(GetRow(card, chosen.Index)));
                break;
            case BingoCardSelection::Column:
                tree.Set(m_ColumnSelected, MakeList(GetColumn(card, chosen.Index)));
                break;
            case BingoCardSelection::Card:
                tree.Set(m_CardSelected, &card);
                break;
        }
        return true;
    }

    int _frame = BingoGameInput::FrameInvalid;
};
FIELDS(PPGetPlayerSelectionNode, BitmaskInclude, BitmaskExclude, m_SelectionType, m_SelectionCancelled,
       m_RowSelected, m_ColumnSelected, m_SquareSelected, m_CardSelected)

// Completes if the player has selected a square that passes since the last tick of the match.
struct PPValidatePlayerSelection : PPGetPlayerSelectionNode {
    STATUS Tick(BehaviourTree& tree) override {
        const BingoGameInput& input = BingoService::Game->BingoGameInput;
        return CompleteIf(
            !tree.Get(m_SelectionCancelled) &&
            FromText<BingoCardSelection>(tree.Get(m_SelectionType)) == BingoCardSelection::Square &&
            input.Squares.IsFreshTo(input.Frame) && Passes(GetSquare(input.Squares.Items().front())));
    }
};
FIELDS(PPValidatePlayerSelection, BASE(PPGetPlayerSelectionNode))

// Highlights the squares that pass, and waits until the player taps one. Fails if there is none.
struct PPSelectSquareNode : SquareFilterNode {
    KeyTo<int> m_PowerPlayMeterIconIndex = "POWER_PLAY_METER_ICON_INDEX";  // unused
    KeyTo<bool> m_SelectionCancelled = "Selection_Cancelled";
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";

    STATUS Tick(BehaviourTree& tree) override {
        const BingoGame& game = *BingoService::Game;
        BingoSquare* square = nullptr;
        if (!tree.Get(m_SelectionCancelled) && Highlight(game.Cards) > 0) {
            game.BingoGameInput.InitFrame(_frame);
            const Selection& squares = game.BingoGameInput.Squares;
            square = squares.IsFreshTo(_frame) ? &GetSquare(squares.Items().front()) : nullptr;
            if (!square || !Passes(*square))
                return STATE_RUNNING;
            tree.Set(m_SquareSelected, square);
        }
        Unhighlight(game.Cards);
        BingoGameInput::ResetFrame(_frame);
        return CompleteIf(square);
    }

  private:
    // Updates the highlights, since squares change while the player decides. Returns how many squares pass.
    int Highlight(std::span<BingoCard> cards) const {
        int count = 0;
        for (BingoCard& card : cards) {
            const int countBefore = count;
            for (BingoSquare& square : card.Squares) {
                const bool isHighlighted = square.HasStatesAny(BingoSquareState::HasSelection);
                const bool passes = Passes(square);
                count += passes;
                if (passes && !isHighlighted)
                    card.SetSelectionState(BingoCardSelection::Square, square.CardSquareIndex, true);
                if (!passes && isHighlighted)
                    square.SetSelection(false);
            }
            if (count == countBefore && card.IsSelecting)
                card.UnsetSelectionState();  // brings back its bingo button
        }
        return count;
    }
    static void Unhighlight(std::span<BingoCard> cards) {
        for (BingoCard& card : cards)
            card.UnsetSelectionState();
    }

    int _frame = BingoGameInput::FrameInvalid;
};
FIELDS(PPSelectSquareNode, BitmaskInclude, BitmaskExclude, m_PowerPlayMeterIconIndex, m_SelectionCancelled,
       m_SquareSelected)

// Unhighlights the selected square or card. Fails if there is none. Rows and columns stay highlighted; for
// them, it always completes.
struct PPUnHighlightSelectionNode : BehaviourTreeNode {
    KeyTo<std::string> m_SelectionType = "Selection_Type";
    BlackboardKey m_ObjectSelected = "Object_Selected";  // unused
    KeyTo<BlackboardList> m_RowSelected = "Row_Selected";
    KeyTo<BlackboardList> m_ColumnSelected = "Column_Selected";
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";
    KeyTo<BingoCard*> m_CardSelected = "Card_Selected";

    STATUS Tick(BehaviourTree& tree) override {
        const auto type = FromText<BingoCardSelection>(tree.Get(m_SelectionType));
        const BingoSquare* const square = tree.Get(m_SquareSelected);
        BingoCard* const card = tree.Get(m_CardSelected);
        if (type == BingoCardSelection::Square && square)
            square->Card->SetSelectionState(*type, square->CardSquareIndex, false);
        else if (type == BingoCardSelection::Card && card)
            card->SetSelectionState(*type, false);
        else
            return CompleteIf(type == BingoCardSelection::Row || type == BingoCardSelection::Column);
        return STATE_COMPLETE;
    }
};
FIELDS(PPUnHighlightSelectionNode, m_SelectionType, m_ObjectSelected, m_RowSelected, m_ColumnSelected,
       m_SquareSelected, m_CardSelected)

}  // namespace bingo
