#include <cstdlib>

#include "match/behaviour/MatchNode.h"

// Nodes for the trees of blockers. Those that act on a blocker find it by "BLOCKER_COMPONENT_HASH".
namespace bingo {

// Ticks its child for each square tapped in this frame, set as "SQUARE_SELECTED", and for each daub that
// counted or hit a blocker, set as "SQUARE_DAUBED". Then completes.
struct BlockerLoopDecorator : DecoratorNode {
    KeyTo<BingoSquare*> m_SelectedSquareKey = "SQUARE_SELECTED";
    KeyTo<BingoSquare*> m_DaubedSquareKey = "SQUARE_DAUBED";
    bool m_FailOnChildFailed = false;

    STATUS Tick(BehaviourTree& tree) override {
        const BingoGameInput& input = BingoService::Game->BingoGameInput;
        return CompleteIf(TickFor(tree, input.Squares, m_SelectedSquareKey) &&
                          TickFor(tree, input.CorrectDaubs, m_DaubedSquareKey));
    }

  private:
    bool TickFor(BehaviourTree& tree, const Selection& selection, const KeyTo<BingoSquare*>& key) {
        if (!selection.IsFreshTo(BingoService::Game->BingoGameInput.Frame))
            return true;
        for (std::size_t i = 0; i < selection.Items().size(); ++i) {  // the child may add items
            tree.Set(m_SelectedSquareKey, nullptr);
            tree.Set(m_DaubedSquareKey, nullptr);
            tree.Set(key, &GetSquare(selection.Items()[i]));
            if (TickChild(tree) == STATE_FAILED && m_FailOnChildFailed)
                return false;
        }
        return true;
    }
};
FIELDS(BlockerLoopDecorator, m_SelectedSquareKey, m_DaubedSquareKey, m_FailOnChildFailed)

// Completes if a daub on the selected square hits the blocker.
struct CheckDaubProximity : BehaviourTreeNode {
    BlackboardKey m_BlockerAttachedToSquares = "ATTACHED_TO_BINGO_SQUARE";
    KeyTo<BingoSquare*> m_SquareSelected = "SQUARE_SELECTED";
    bool m_AttackOrthogonal = true;
    bool m_AttackDiagonal = false;
    bool m_AttackDirect = false;

    STATUS Tick(BehaviourTree& tree) override {
        const BingoSquare* const selected = tree.Get(m_SquareSelected);
        for (const BingoSquare* const square : SquaresIn(tree.Get(m_BlockerAttachedToSquares)))
            if (selected && IsHit(*square, *selected))
                return STATE_COMPLETE;
        return STATE_FAILED;
    }

  private:
    bool IsHit(const BingoSquare& square, const BingoSquare& selected) const {
        if (square.Card != selected.Card)
            return false;
        const int columns = std::abs(square.GetColumn() - selected.GetColumn());
        const int rows = std::abs(square.GetRow() - selected.GetRow());
        return (m_AttackDirect && columns + rows == 0) || (m_AttackOrthogonal && columns + rows == 1) ||
               (m_AttackDiagonal && columns == 1 && rows == 1);
    }
};
FIELDS(CheckDaubProximity, m_BlockerAttachedToSquares, m_SquareSelected, m_AttackOrthogonal, m_AttackDiagonal,
       m_AttackDirect)

// Acts on a blocker. Fails if there is none, or if it was destroyed in this step: it would still change its
// old square, or cover that for ever.
struct BlockerNode : BehaviourTreeNode {
    KeyTo<int> m_Blocker = "BLOCKER_COMPONENT_HASH";

    STATUS Tick(BehaviourTree& tree) override {
        BlockerComponent* const blocker = BingoService::Game->BlockerManager.GetById(tree.Get(m_Blocker));
        return CompleteIf(blocker && blocker->CoversSquare() && Act(tree, *blocker, *BingoService::Game));
    }
    virtual bool Act(BehaviourTree& tree, BlockerComponent& blocker, BingoGame& game) = 0;
};

// Destroys the blocker. Completes even if there is none.
struct DestroyBlockerNode : BehaviourTreeNode {
    KeyTo<int> m_Blocker = "BLOCKER_COMPONENT_HASH";

    STATUS Tick(BehaviourTree& tree) override {
        BingoService::Game->BlockerManager.DestroyBlocker(tree.Get(m_Blocker));
        return STATE_COMPLETE;
    }
};
FIELDS(DestroyBlockerNode, m_Blocker)

struct HasNextBlockerTypeNode : BlockerNode {
    KeyTo<int> m_NextBlockerTypeKey = "NEXT_BLOCKER_TYPE";  // -1: a hit leaves nothing

    bool Act(BehaviourTree& tree, BlockerComponent&, BingoGame&) override {
        return tree.Get(m_NextBlockerTypeKey) != -1;
    }
};
FIELDS(HasNextBlockerTypeNode, m_Blocker, m_NextBlockerTypeKey)

struct SetNextBlockerTypeNode : BlockerNode {
    KeyTo<int> m_BlockerNextType = "NEXT_BLOCKER_TYPE";

    bool Act(BehaviourTree& tree, BlockerComponent& blocker, BingoGame& game) override {
        blocker.SetTypeId(game, tree.Get(m_BlockerNextType), true);
        return true;
    }
};
FIELDS(SetNextBlockerTypeNode, m_Blocker, m_BlockerNextType)

// Moves the blocker to a random square of its card with none of the states. Fails if there is no such square.
struct MoveBlockerNode : BlockerNode {
    int m_InvalidSquareStatesMask = 0;

    bool Act(BehaviourTree&, BlockerComponent& blocker, BingoGame& game) override {
        std::vector<BingoSquare*> squares;
        for (BingoSquare& square : blocker.Square->Card->Squares)
            if (&square != blocker.Square && !square.HasStatesAny(m_InvalidSquareStatesMask))
                squares.push_back(&square);
        if (squares.empty())
            return false;
        blocker.MoveToNewSquare(game, *squares[game.GameRandom.Range(0, static_cast<int>(squares.size()))]);
        return true;
    }
};
FIELDS(MoveBlockerNode, m_Blocker, m_InvalidSquareStatesMask)

// Gives the blocker's square another number. Fails if none is left in its column.
struct SetNewNumberOnSquareNode : BlockerNode {
    bool Act(BehaviourTree&, BlockerComponent& blocker, BingoGame& game) override {
        return blocker.Square->Card->SetNewValueOnSquareIfAvailable(*blocker.Square, game.BallHopper);
    }
};
FIELDS(SetNewNumberOnSquareNode, m_Blocker)

// Completes if the blocker's card has won bingos since the last check, or any before the first.
struct CheckIfBlockerCardHasNewBingo : BlockerNode {
    bool Act(BehaviourTree&, BlockerComponent& blocker, BingoGame&) override {
        const int bingoCount = blocker.Square->Card->BingoCountTotal;
        return bingoCount > std::exchange(_bingoCount, std::max(_bingoCount, bingoCount));
    }

  private:
    int _bingoCount = 0;
};
FIELDS(CheckIfBlockerCardHasNewBingo, m_Blocker)

}  // namespace bingo
