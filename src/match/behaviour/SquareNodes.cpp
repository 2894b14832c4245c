#include "match/behaviour/MatchNode.h"
#include "platform/scene/Scene.h"

// Nodes that find cards and squares, and read and change their state.
namespace bingo {

// Gets a card by its index, which is clamped to the cards of the match.
struct GetBingoCardNode : BehaviourTreeNode {
    KeyTo<BingoCard*> m_CardSelected = "Card_Selected";
    int m_CardIndex = 0;

    STATUS Tick(BehaviourTree& tree) override {
        const std::span<BingoCard> cards = BingoService::Game->Cards;
        if (cards.empty())
            return STATE_FAILED;
        m_CardIndex = std::clamp(m_CardIndex, 0, int(cards.size()) - 1);
        tree.Set(m_CardSelected, &cards[m_CardIndex]);
        return STATE_COMPLETE;
    }
};
FIELDS(GetBingoCardNode, m_CardSelected, m_CardIndex)

// Gets the bingo button of a card. Completes even if the card isn't displayed.
struct GetBingoCardButtonNode : BehaviourTreeNode {
    BlackboardKey m_BingoCard = "BingoCard";
    KeyTo<Ref<SceneObject>> m_BingoCardButton = "BingoCardButton";

    STATUS Tick(BehaviourTree& tree) override {
        if (const auto* const card = std::any_cast<BingoCard*>(&tree.Get(m_BingoCard)))
            tree.Set(m_BingoCardButton,
                     BingoService::Game->View->ObjectAt({MatchPlace::BingoButton, (*card)->Id}));
        return STATE_COMPLETE;
    }
};
FIELDS(GetBingoCardButtonNode, m_BingoCard, m_BingoCardButton)

// Acts on the square at a place. Fails if there is no such place.
struct SquareAtNode : BehaviourTreeNode {
    int m_CardIndex = 0;
    int m_CardColumnIndex = 0;
    int m_CardRowIndex = 0;

    STATUS Tick(BehaviourTree& tree) override {
        BingoCard* const card = FindCard(m_CardIndex);
        if (!card || !BingoCard::IsValidCoordinates(m_CardColumnIndex, m_CardRowIndex))
            return STATE_FAILED;
        Act(tree, card->GetSquare(m_CardColumnIndex, m_CardRowIndex));
        return STATE_COMPLETE;
    }
    virtual void Act(BehaviourTree& tree, BingoSquare& square) = 0;
};

struct GetSquareNode : SquareAtNode {
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";
    KeyTo<Ref<SceneObject>> m_SceneObjectSelected = "SceneObject_Selected";

    void Act(BehaviourTree& tree, BingoSquare& square) override {
        tree.Set(m_SquareSelected, &square);
        tree.Set(m_SceneObjectSelected, BingoService::Game->View->ObjectAt(square));
    }
};
FIELDS(GetSquareNode, m_CardIndex, m_CardColumnIndex, m_CardRowIndex, m_SquareSelected, m_SceneObjectSelected)

struct GetCardSquareValueNode : SquareAtNode {
    KeyTo<int> m_CardSquareValue = "CardSquareValue";

    void Act(BehaviourTree& tree, BingoSquare& square) override {
        tree.Set(m_CardSquareValue, square.GetValue());
    }
};
FIELDS(GetCardSquareValueNode, m_CardIndex, m_CardColumnIndex, m_CardRowIndex, m_CardSquareValue)

struct HighlightSingleSquareNode : SquareAtNode {
    bool m_SetHighlighted = true;

    void Act(BehaviourTree&, BingoSquare& square) override { square.SetSelection(m_SetHighlighted); }
};
FIELDS(HighlightSingleSquareNode, m_CardIndex, m_CardColumnIndex, m_CardRowIndex, m_SetHighlighted)

struct GetSquareValueNode : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";
    KeyTo<int> m_BallValue = "BallValue";

    STATUS Tick(BehaviourTree& tree) override {
        const BingoSquare* const square = tree.Get(m_SquareSelected);
        if (square)
            tree.Set(m_BallValue, square->GetValue());
        return CompleteIf(square);
    }
};
FIELDS(GetSquareValueNode, m_SquareSelected, m_BallValue)

struct BingoSquareValueNode : GetSquareValueNode {
    BingoSquareValueNode() { m_SquareSelected = "Square"; }
};
FIELDS(BingoSquareValueNode, BASE(GetSquareValueNode))

// Finds a square by its number. Fails if the card lacks it.
struct HasCardSquareByValueNode : BehaviourTreeNode {
    KeyTo<int> m_CardIndexEntryKey = "CARD_ID_LOOP";
    KeyTo<int> m_SquareValueKey = "LAST_BALL_VALUE";
    KeyTo<BingoSquare*> m_SquareSelected = "SQUARE_SELECTED";

    STATUS Tick(BehaviourTree& tree) override {
        BingoCard* const card = FindCard(tree.Get(m_CardIndexEntryKey));
        BingoSquare* const square = card ? card->GetSquareByValue(tree.Get(m_SquareValueKey)) : nullptr;
        if (square)
            tree.Set(m_SquareSelected, square);
        return CompleteIf(square);
    }
};
FIELDS(HasCardSquareByValueNode, m_CardIndexEntryKey, m_SquareValueKey, m_SquareSelected)

// Completes if the square, or any of a list, has all of the states.
struct CheckSquareStateNode : BehaviourTreeNode {
    BlackboardKey m_SquareWithState = "SQUARE_SELECTED";
    int m_SquareState = 0;

    STATUS Tick(BehaviourTree& tree) override {
        for (const BingoSquare* const square : SquaresIn(tree.Get(m_SquareWithState)))
            if (square->HasStatesAll(m_SquareState))
                return STATE_COMPLETE;
        return STATE_FAILED;
    }
};
FIELDS(CheckSquareStateNode, m_SquareWithState, m_SquareState)

// Acts on a square or on each of a list. Fails if the entry is neither.
struct SquareStateNode : BehaviourTreeNode {
    BlackboardKey m_SquareKey = "SquareKey";
    int m_SquareState = 0;

    STATUS Tick(BehaviourTree& tree) override {
        const std::any& entry = tree.Get(m_SquareKey);
        for (BingoSquare* const square : SquaresIn(entry))
            Act(*square);
        return CompleteIf(entry.type() == typeid(BingoSquare*) || entry.type() == typeid(BlackboardList));
    }
    virtual void Act(BingoSquare& square) = 0;
};

struct SetSquareStateNode : SquareStateNode {
    void Act(BingoSquare& square) override { square.SetStates(m_SquareState); }
};
FIELDS(SetSquareStateNode, m_SquareKey, m_SquareState)

struct UnsetSquareStateNode : SquareStateNode {
    void Act(BingoSquare& square) override { square.UnsetStates(m_SquareState); }
};
FIELDS(UnsetSquareStateNode, m_SquareKey, m_SquareState)

// Clears the keys of the selected and the daubed square.
struct UnsetSquareSelectedNode : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_SquareSelected = "SQUARE_SELECTED";
    KeyTo<BingoSquare*> m_SquareDaubed = "SQUARE_DAUBED";

    STATUS Tick(BehaviourTree& tree) override {
        tree.Set(m_SquareSelected, nullptr);
        tree.Set(m_SquareDaubed, nullptr);
        return STATE_COMPLETE;
    }
};
FIELDS(UnsetSquareSelectedNode, m_SquareSelected, m_SquareDaubed)

struct SquareCollectBonusNode : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";

    STATUS Tick(BehaviourTree& tree) override {
        BingoSquare* const square = tree.Get(m_SquareSelected);
        if (square)
            BingoService::Game->RoomBonusManager.CollectSquareBonus(*square);
        return CompleteIf(square);
    }
};
FIELDS(SquareCollectBonusNode, m_SquareSelected)

}  // namespace bingo
