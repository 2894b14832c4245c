#include "powerplay/CardLines.h"

// Nodes that find cards and squares, by their state or at random, and nodes that work on lists.
namespace bingo {

// --- Cards ---

// Draws a random card. Fails before the first match, when there are none.
struct PPGetRandomCardNode : BehaviourTreeNode {
    KeyTo<BingoCard*> m_CardSelected = "Card_Selected";

    STATUS Tick(BehaviourTree& tree) override {
        BingoGame& game = *BingoService::Game;
        BingoCard* const card = FindCard(game.PlayerRandom.Range(0, int(game.Cards.size())));
        tree.Set(m_CardSelected, card);
        return CompleteIf(card);
    }
};
FIELDS(PPGetRandomCardNode, m_CardSelected)

// Gets all cards, or only the first one whose m_UseCard is set. Fails if the match lacks that card.
struct PPGetCardsByNumber : BehaviourTreeNode {
    KeyTo<BlackboardList> m_SelectedCardListKey = "Selected_Card_List";
    bool m_UseAllInScene = false;
    bool m_UseCard_1 = false;
    bool m_UseCard_2 = false;
    bool m_UseCard_3 = false;
    bool m_UseCard_4 = false;

    STATUS Tick(BehaviourTree& tree) override {
        std::vector<BingoCard*> cards;
        if (m_UseAllInScene)
            for (BingoCard& card : BingoService::Game->Cards)
                cards.push_back(&card);
        else if (BingoCard* const card = FindCard(GetCardIndex()))
            cards.push_back(card);
        if (cards.empty())
            return STATE_FAILED;
        tree.Set(m_SelectedCardListKey, MakeList(cards));
        return STATE_COMPLETE;
    }

  private:
    int GetCardIndex() const {
        return m_UseCard_1 ? 0 : m_UseCard_2 ? 1 : m_UseCard_3 ? 2 : m_UseCard_4 ? 3 : -1;
    }
};
FIELDS(PPGetCardsByNumber, m_SelectedCardListKey, m_UseAllInScene, m_UseCard_1, m_UseCard_2, m_UseCard_3,
       m_UseCard_4)

// --- The squares of a card. Without a card, these fail ---

struct PPGetColumn : BehaviourTreeNode {
    KeyTo<BingoCard*> m_CardSelected = "Card_Selected";
    KeyTo<BlackboardList> m_ColumnSelected = "Row_Selected";  // a slip, kept since trees may rely on it
    bool m_GetRandomColumn = false;
    int m_ColumnNumber = 0;

    STATUS Tick(BehaviourTree& tree) override {
        BingoCard* const card = tree.Get(m_CardSelected);
        if (!card)
            return STATE_FAILED;
        if (m_GetRandomColumn)
            m_ColumnNumber = BingoService::Game->PlayerRandom.Range(0, BingoCard::NumberColumns);
        tree.Set(m_ColumnSelected, MakeList(GetColumn(*card, m_ColumnNumber)));
        return STATE_COMPLETE;
    }
};
FIELDS(PPGetColumn, m_CardSelected, m_ColumnSelected, m_GetRandomColumn, m_ColumnNumber)

// Gets the squares of a row. Each further tick adds a row to the list.
struct PPGetRow : BehaviourTreeNode {
    KeyTo<BingoCard*> m_CardSelected = "Card_Selected";
    KeyTo<BlackboardList> m_RowSelected = "Row_Selected";
    bool m_GetRandomRow = false;
    int m_RowNumber = 0;

    STATUS Tick(BehaviourTree& tree) override {
        BingoCard* const card = tree.Get(m_CardSelected);
        if (!card)
            return STATE_FAILED;
        if (m_GetRandomRow)
            m_RowNumber = BingoService::Game->PlayerRandom.Range(0, BingoCard::NumberRows);
        const SquareList row = GetRow(*card, m_RowNumber);
        _list->insert(_list->end(), row.begin(), row.end());
        tree.Set(m_RowSelected, _list);
        return STATE_COMPLETE;
    }

  private:
    BlackboardList _list = std::make_shared<std::vector<std::any>>();
};
FIELDS(PPGetRow, m_CardSelected, m_RowSelected, m_GetRandomRow, m_RowNumber)

struct PPGetSquaresFromCard : SquareFilterNode {
    KeyTo<BingoCard*> m_CardSelected = "Card_Selected";
    KeyTo<BlackboardList> m_SelectedSquareList = "Selected_Square_List";

    STATUS Tick(BehaviourTree& tree) override {
        BingoCard* const card = tree.Get(m_CardSelected);
        if (card)
            tree.Set(m_SelectedSquareList, MakeList(Filter(GetSquares(*card))));
        return CompleteIf(card);
    }
};
FIELDS(PPGetSquaresFromCard, BitmaskInclude, BitmaskExclude, m_CardSelected, m_SelectedSquareList)

// --- The squares of all cards ---

struct PPGetAllSquaresInScene : SquareFilterNode {
    KeyTo<BlackboardList> m_SelectedSquaresList = "Selected_Squares_List";

    STATUS Tick(BehaviourTree& tree) override {
        tree.Set(m_SelectedSquaresList, MakeList(Filter(GetSquares(BingoService::Game->Cards))));
        return STATE_COMPLETE;
    }
};
FIELDS(PPGetAllSquaresInScene, BitmaskInclude, BitmaskExclude, m_SelectedSquaresList)

// Gets the squares that pass. Fails if there are none.
struct PPGetSquares : SquareFilterNode {
    KeyTo<BlackboardList> KeySquareList;

    STATUS Tick(BehaviourTree& tree) override {
        const SquareList squares = Filter(GetSquares(BingoService::Game->Cards));
        tree.Set(KeySquareList, MakeList(squares));
        return CompleteIf(!squares.empty());
    }
};
FIELDS(PPGetSquares, BitmaskInclude, BitmaskExclude, KeySquareList)

// --- The squares of a list. Without a list, these fail ---

struct ListFilterNode : SquareFilterNode {
  protected:
    STATUS FilterList(BehaviourTree& tree, const KeyTo<BlackboardList>& from,
                      const KeyTo<BlackboardList>& to) const {
        const BlackboardList list = tree.Get(from);
        if (list)
            tree.Set(to, MakeList(Filter(GetSquares(list))));
        return CompleteIf(bool(list));
    }
};

struct PPGetSquaresFromList : ListFilterNode {
    KeyTo<BlackboardList> m_SelectedSquaresList = "Selected_Squares_List";
    KeyTo<BlackboardList> m_ResultList = "Results_List";

    STATUS Tick(BehaviourTree& tree) override {
        return FilterList(tree, m_SelectedSquaresList, m_ResultList);
    }
};
FIELDS(PPGetSquaresFromList, BitmaskInclude, BitmaskExclude, m_SelectedSquaresList, m_ResultList)

struct PPGetSquaresWithState : ListFilterNode {
    KeyTo<BlackboardList> m_SelectedSquaresList = "Selected_Square_List";
    KeyTo<BlackboardList> m_SquareInclusionList = "Square_Inclusion_List";

    STATUS Tick(BehaviourTree& tree) override {
        return FilterList(tree, m_SelectedSquaresList, m_SquareInclusionList);
    }
};
FIELDS(PPGetSquaresWithState, BitmaskInclude, BitmaskExclude, m_SelectedSquaresList, m_SquareInclusionList)

// --- Others ---

// Adds the squares around another one to a list: those from m_StartX to m_StopX columns and from m_StartY to
// m_StopY rows away.
struct PPGetSquaresWithPattern : SquareFilterNode {
    KeyTo<BingoSquare*> m_SquareSelected = "squareSelected";
    KeyTo<BlackboardList> m_SquareList = "squareList";
    int m_StartX = 0;
    int m_StartY = 0;
    int m_StopX = 0;
    int m_StopY = 0;

    STATUS Tick(BehaviourTree& tree) override {
        const BingoSquare* const centre = tree.Get(m_SquareSelected);
        if (!centre)
            return STATE_FAILED;
        BlackboardList list = tree.Get(m_SquareList);
        if (!list)
            tree.Set(m_SquareList, list = std::make_shared<std::vector<std::any>>());
        for (BingoSquare* const square : Filter(GetSquares(*centre->Card))) {
            const int columns = square->GetColumn() - centre->GetColumn();
            const int rows = square->GetRow() - centre->GetRow();
            if (columns >= m_StartX && columns <= m_StopX && rows >= m_StartY && rows <= m_StopY)
                list->push_back(square);
        }
        return STATE_COMPLETE;
    }
};
FIELDS(PPGetSquaresWithPattern, BitmaskInclude, BitmaskExclude, m_SquareSelected, m_SquareList, m_StartX,
       m_StartY, m_StopX, m_StopY)

// Draws a random square of the card or, with m_UseList, of the list. Fails if none passes.
struct PPGetRandomSquareNode : SquareFilterNode {
    KeyTo<BingoCard*> m_CardSelected = "Card_Selected";
    KeyTo<BlackboardList> m_SquaresList = "Squares_List";
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";
    bool m_UseList = false;

    STATUS Tick(BehaviourTree& tree) override {
        const SquareList squares = Filter(GetCandidates(tree));
        const auto count = static_cast<int>(squares.size());
        tree.Set(m_SquareSelected,
                 count > 0 ? squares[BingoService::Game->GameRandom.Range(0, count)] : nullptr);
        return CompleteIf(count > 0);
    }

  private:
    SquareList GetCandidates(const BehaviourTree& tree) const {
        if (m_UseList)
            return GetSquares(tree.Get(m_SquaresList));
        BingoCard* const card = tree.Get(m_CardSelected);
        return card ? GetSquares(*card) : SquareList();
    }
};
FIELDS(PPGetRandomSquareNode, BitmaskInclude, BitmaskExclude, m_CardSelected, m_SquaresList, m_SquareSelected,
       m_UseList)

// Always fails: there are no lucky numbers any more.
struct PPGetLuckyNumberSquare : PPGetRandomSquareNode {
    STATUS Tick(BehaviourTree&) override { return STATE_FAILED; }
};
FIELDS(PPGetLuckyNumberSquare, BASE(PPGetRandomSquareNode))

struct PPSquareHasValue : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_Square = "square";
    KeyTo<int> m_Value = "value";

    STATUS Tick(BehaviourTree& tree) override {
        const BingoSquare* const square = tree.Get(m_Square);
        return CompleteIf(square && square->GetValue() == tree.Get(m_Value));
    }
};
FIELDS(PPSquareHasValue, m_Square, m_Value)

// --- What can be done with any list ---

struct PPSquareListShuffle : BehaviourTreeNode {
    KeyTo<BlackboardList> KeySquareList;

    STATUS Tick(BehaviourTree& tree) override {
        const BlackboardList list = tree.Get(KeySquareList);
        if (list)
            Shuffle(*list, BingoService::Game->GameRandom);
        return CompleteIf(bool(list));
    }
};
FIELDS(PPSquareListShuffle, KeySquareList)

// Appends an item to a list, which is created if there is none.
struct PPAppendListNode : BehaviourTreeNode {
    KeyTo<BlackboardList> m_List = "list";
    BlackboardKey m_Item = "item";

    STATUS Tick(BehaviourTree& tree) override {
        if (!tree.Get(m_List))
            tree.Set(m_List, std::make_shared<std::vector<std::any>>());
        tree.Get(m_List)->push_back(tree.Get(m_Item));
        return STATE_COMPLETE;
    }
};
FIELDS(PPAppendListNode, m_List, m_Item)

struct PPListCountNode : BehaviourTreeNode {
    KeyTo<BlackboardList> m_List = "List";
    KeyTo<int> m_Count = "Count";

    STATUS Tick(BehaviourTree& tree) override {
        const BlackboardList list = tree.Get(m_List);
        if (list)
            tree.Set(m_Count, int(list->size()));
        return CompleteIf(bool(list));
    }
};
FIELDS(PPListCountNode, m_List, m_Count)

// Runs its child to the end for each item; without m_LoopAll, only for the first "LoopMax" items. Fails if
// the child fails, and begins again with the first item.
struct PPListIteratorNode : DecoratorNode {
    KeyTo<BlackboardList> m_ListKey = "List_Key";
    BlackboardKey m_CurrentListItem = "Current_List_Item";
    KeyTo<int> m_LoopMax = "LoopMax";
    bool m_ClearListAfterLoop = false;
    bool m_LoopAll = false;

    STATUS Tick(BehaviourTree& tree) override {
        if (!_list)
            _list = tree.Get(m_ListKey);
        if (!_list)
            return STATE_COMPLETE;
        for (; _index < std::ssize(*_list) && (m_LoopAll || _index < tree.Get(m_LoopMax)); ++_index) {
            tree.Set(m_CurrentListItem, (*_list)[_index]);
            const STATUS status = TickChild(tree);
            if (status == STATE_FAILED)
                Reset();
            if (status != STATE_COMPLETE)
                return status;
        }
        Reset();
        return STATE_COMPLETE;
    }

  private:
    void Reset() {
        if (m_ClearListAfterLoop)
            _list->clear();
        _list = nullptr;
        _index = 0;
    }

    BlackboardList _list;
    int _index = 0;
};
FIELDS(PPListIteratorNode, m_ListKey, m_CurrentListItem, m_LoopMax, m_ClearListAfterLoop, m_LoopAll)

}  // namespace bingo
