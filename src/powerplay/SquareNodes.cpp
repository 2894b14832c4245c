#include "match/behaviour/MatchNode.h"

// Nodes that change squares for power plays. Those that send icons complete when these take off; the effect
// comes when the icons land.
namespace bingo {

// Returns the icon of the power play, or the middle of the scene if no power play runs the tree.
static MatchPlace GetIconPlace(const BehaviourTree& tree, const KeyTo<int>& iconIndex) {
    const bool hasIcon = tree.Blackboard.ContainsValue(iconIndex) && HasIcon(tree.Get(iconIndex));
    return hasIcon ? MatchPlace{MatchPlace::MeterIcon, 0, tree.Get(iconIndex)} : MatchPlace();
}

static void DestroyBlockerOn(const BingoSquare& square) {
    BlockerManager& blockers = BingoService::Game->BlockerManager;
    if (const BlockerComponent* const blocker = blockers.GetOnSquare(square))
        blockers.DestroyBlocker(blocker->Id);
}

// --- Daubs ---

// Sends a free daub to the square. Completes even without a square.
struct PPDaubSquareNode : BehaviourTreeNode {
    KeyTo<int> m_PowerPlayMeterIconIndex = "POWER_PLAY_METER_ICON_INDEX";
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";

    STATUS Tick(BehaviourTree& tree) override {
        if (BingoSquare* const square = tree.Get(m_SquareSelected))
            BingoService::Game->FlyconTools.CreateFlyconDaub(GetIconPlace(tree, m_PowerPlayMeterIconIndex),
                                                             *square);
        return STATE_COMPLETE;
    }
};
FIELDS(PPDaubSquareNode, m_PowerPlayMeterIconIndex, m_SquareSelected)

struct PPDaubSquareFromNode : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_SquareSource = "squareSource";
    KeyTo<BingoSquare*> m_SquareSelected = "squareSelected";
    float m_Duration = 0;  // seconds

    STATUS Tick(BehaviourTree& tree) override {
        const BingoSquare* const source = tree.Get(m_SquareSource);
        BingoSquare* const square = tree.Get(m_SquareSelected);
        if (!source || !square)
            return STATE_FAILED;
        BingoService::Game->FlyconTools.CreateFlyconDaub(*source, *square, m_Duration);
        return STATE_COMPLETE;
    }
};
FIELDS(PPDaubSquareFromNode, m_SquareSource, m_SquareSelected, m_Duration)

// Sends something to the first KeyCount squares of a list. Fails if there are none.
struct FirstSquaresNode : BehaviourTreeNode {
    KeyTo<int> KeyPowerPlayMeterIconIndex;
    KeyTo<BlackboardList> KeySquareList;
    KeyTo<int> KeyCount;

    STATUS Tick(BehaviourTree& tree) override {
        const SquareList squares = GetSquares(tree.Get(KeySquareList));
        const int count = std::min(tree.Get(KeyCount), int(squares.size()));
        for (int i = 0; i < count; ++i)
            Send(GetIconPlace(tree, KeyPowerPlayMeterIconIndex), *squares[i]);
        return CompleteIf(count > 0);
    }
    virtual void Send(MatchPlace from, BingoSquare& to) = 0;
};

struct PPDaubSquares : FirstSquaresNode {
    void Send(MatchPlace from, BingoSquare& to) override {
        BingoService::Game->FlyconTools.CreateFlyconDaub(from, to);
    }
};
FIELDS(PPDaubSquares, KeyPowerPlayMeterIconIndex, KeySquareList, KeyCount)

// Daubs the number of the selected square on all cards.
struct PPDaubAllSquaresWithValue : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";
    KeyTo<int> m_PowerPlayMeterIconIndex = "POWER_PLAY_METER_ICON_INDEX";
    int BitmaskExclude = 0;  // unused

    STATUS Tick(BehaviourTree& tree) override {
        BingoGame& game = *BingoService::Game;
        const BingoSquare* const selected = tree.Get(m_SquareSelected);
        if (!selected)
            return STATE_FAILED;
        for (BingoCard& card : game.Cards) {
            BingoSquare* const square = card.GetSquareByValue(selected->GetValue());
            if (square && !square->HasStatesAny(BingoSquareState::CombinedUndaubable))
                game.FlyconTools.CreateFlyconDaub(GetIconPlace(tree, m_PowerPlayMeterIconIndex), *square);
        }
        return STATE_COMPLETE;
    }
};
FIELDS(PPDaubAllSquaresWithValue, m_SquareSelected, m_PowerPlayMeterIconIndex, BitmaskExclude)

// Removes a daub. A square that was free from the start gets a number. Completes even without a square.
struct PPUndaubSquareNode : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";

    STATUS Tick(BehaviourTree& tree) override {
        BingoSquare* const square = tree.Get(m_SquareSelected);
        if (!square)
            return STATE_COMPLETE;
        square->Card->RemoveDaub(*square, BingoSquareState::CombinedDaubed);
        if (square->GetValue() < 1)
            square->Card->SetNewValueOnSquareIfAvailable(*square, BingoService::Game->BallHopper);
        return STATE_COMPLETE;
    }
};
FIELDS(PPUndaubSquareNode, m_SquareSelected)

// --- Bonuses ---

struct PPBonusSquares : FirstSquaresNode {
    int Bonus = RoomBonus::NONE;
    int Quantity = 0;

    void Send(MatchPlace from, BingoSquare& to) override {
        BingoService::Game->FlyconTools.CreateFlyconBonus(from, to, {Bonus, Quantity});
    }
};
FIELDS(PPBonusSquares, KeyPowerPlayMeterIconIndex, KeySquareList, KeyCount, Bonus, Quantity)

struct PPPlaceSquareBonus : BehaviourTreeNode {
    KeyTo<int> m_PowerPlayMeterIconIndex = "POWER_PLAY_METER_ICON_INDEX";
    KeyTo<BingoSquare*> m_SelectedSquare = "Square_Selected";
    int m_BonusType = RoomBonus::NONE;
    int m_Quantity = 0;
    std::string m_Sprite;            // if empty, the default of the bonus
    std::int64_t m_BehaviourId = 0;  // if 0, the default of the bonus

    STATUS Tick(BehaviourTree& tree) override {
        BingoSquare* const square = tree.Get(m_SelectedSquare);
        if (!square)
            return STATE_FAILED;
        BingoService::Game->FlyconTools.CreateFlyconBonus(GetIconPlace(tree, m_PowerPlayMeterIconIndex),
                                                          *square,
                                                          {m_BonusType, m_Quantity, m_BehaviourId, m_Sprite});
        return STATE_COMPLETE;
    }
};
FIELDS(PPPlaceSquareBonus, m_PowerPlayMeterIconIndex, m_SelectedSquare, m_BonusType, m_Quantity, m_Sprite,
       m_BehaviourId)

// --- Blockers ---

// Places a blocker. Completes even if it can't: on a daub, or on a blocker without m_ReplaceExistingBlocker.
struct PPPlaceBlocker : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_SelectedSquare = "Selected_Square";
    int m_BlockerType = 0;
    bool m_ReplaceExistingBlocker = false;

    STATUS Tick(BehaviourTree& tree) override {
        BingoSquare* const square = tree.Get(m_SelectedSquare);
        if (!square)
            return STATE_FAILED;
        if (square->HasStatesAny(BingoSquareState::CombinedBlocker)) {
            if (!m_ReplaceExistingBlocker)
                return STATE_COMPLETE;
            DestroyBlockerOn(*square);
        }
        if (!square->HasStatesAny(BingoSquareState::CombinedDaubed))
            BingoService::Game->BlockerManager.CreateBlocker(*square, m_BlockerType);
        return STATE_COMPLETE;
    }
};
FIELDS(PPPlaceBlocker, m_SelectedSquare, m_BlockerType, m_ReplaceExistingBlocker)

// Removes the blocker of a square. Completes even if the square has none.
struct PPRemoveBlocker : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";

    STATUS Tick(BehaviourTree& tree) override {
        const BingoSquare* const square = tree.Get(m_SquareSelected);
        if (square)
            DestroyBlockerOn(*square);
        return CompleteIf(square);
    }
};
FIELDS(PPRemoveBlocker, m_SquareSelected)

// --- Copying cards: the list has squares of the source. Without squares, these fail ---

struct CopyCardNode : BehaviourTreeNode {
    KeyTo<BingoCard*> m_CardToUpdate = "Card_To_Update";
    KeyTo<BlackboardList> m_ListKey;

    STATUS Tick(BehaviourTree& tree) override {
        BingoCard* const target = tree.Get(m_CardToUpdate);
        const SquareList squares = GetSquares(tree.Get(m_ListKey));
        if (!target || squares.empty())
            return STATE_FAILED;
        if (squares.front()->Card != target)  // a card copied onto itself would be wiped before it is read
            Copy(squares, *target);
        return STATE_COMPLETE;
    }
    virtual void Copy(const SquareList& squares, BingoCard& target) = 0;
};

// Copies only the daubs that count, and scores them on the target. Of its own daubs, the target keeps only
// bingos and the squares that were free from the start.
struct PPSetDaubsToCard : CopyCardNode {
    void Copy(const SquareList& squares, BingoCard& target) override {
        constexpr int Daubed = BingoSquareState::CombinedCounted | BingoSquareState::DaubedUser;
        for (BingoSquare& square : target.Squares)
            if (square.GetValue() != 0 && !square.HasStatesAny(BingoSquareState::HasBingo))
                target.RemoveDaub(square, Daubed);
        for (const BingoSquare* const from : squares) {
            if (!from->HasStatesAny(BingoSquareState::CombinedCounted))
                continue;
            BingoSquare& to = target.Squares[from->CardSquareIndex];
            DestroyBlockerOn(to);
            BingoService::Game->DaubingTool.EnqueueDaub(to, true);
        }
    }
};
FIELDS(PPSetDaubsToCard, m_CardToUpdate, m_ListKey)

// Copies daubs, bonuses, blockers and bingos, but no numbers, and scores nothing. The list only says which
// card, and how many of its squares.
struct PPSetSquaresToCard : CopyCardNode {
    void Copy(const SquareList& squares, BingoCard& target) override {
        const BingoCard& source = *squares.front()->Card;
        for (std::size_t i = 0; i < std::min(squares.size(), target.Squares.size()); ++i)
            CopySquare(source.Squares[i], target.Squares[i]);
        target.CopyBingos(source);
    }

  private:
    static void CopySquare(const BingoSquare& from, BingoSquare& to) {
        BlockerManager& blockers = BingoService::Game->BlockerManager;
        to.UnsetStates(BingoSquareState::CombinedDaubed);
        to.SetBonus(from.GetBonus());
        DestroyBlockerOn(to);
        to.SetComboCount(from.GetComboCount());
        if (from.HasStatesAny(BingoSquareState::CombinedCounted))
            to.SetStates(BingoSquareState::DaubedFlipper);
        if (from.HasStatesAny(BingoSquareState::HasBingo))
            to.SetStates(BingoSquareState::HasBingo);
        const BlockerComponent* const blocker = blockers.GetOnSquare(from);
        if (blocker && blocker->CoversSquare())
            blockers.CreateBlocker(to, blocker->Type);
    }
};
FIELDS(PPSetSquaresToCard, m_CardToUpdate, m_ListKey)

// --- Effects ---

// Shows an effect on the square. Completes even without a square.
struct PPSpawnVfx : BehaviourTreeNode {
    KeyTo<BingoSquare*> KeyTarget;
    std::string PoolKey;

    STATUS Tick(BehaviourTree& tree) override {
        if (const BingoSquare* const square = tree.Get(KeyTarget))
            BingoService::Game->View->ShowEffect(*square, PoolKey);
        return STATE_COMPLETE;
    }
};
FIELDS(PPSpawnVfx, KeyTarget, PoolKey)

}  // namespace bingo
