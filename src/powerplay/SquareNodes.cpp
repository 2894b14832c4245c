#include "match/behaviour/MatchNode.h"

// What power plays do to squares. They are done as soon as their icons fly: what these bring takes effect
// when they land.
namespace bingo {

// The icon of the power play, or the middle of the scene for a tree that none has started.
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

// Completes also without a square.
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

// Sends something to the first squares of a list, as many as the key says. Fails when that is none.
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

// On all cards.
struct PPDaubAllSquaresWithValue : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";
    KeyTo<int> m_PowerPlayMeterIconIndex = "POWER_PLAY_METER_ICON_INDEX";
    int BitmaskExclude = 0;  // not needed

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

// Completes also without a square. One that was free from the start gets a number.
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
    std::string m_Sprite;            // if not that of its kind
    std::int64_t m_BehaviourId = 0;  // likewise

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

// Completes also where none can be: on daubs, and on another blocker unless that is to be replaced.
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

// Completes also when there is none on the square.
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

// --- From one card to another. A list has the squares of the first; without any these fail ---

struct CopyCardNode : BehaviourTreeNode {
    KeyTo<BingoCard*> m_CardToUpdate = "Card_To_Update";
    KeyTo<BlackboardList> m_ListKey;

    STATUS Tick(BehaviourTree& tree) override {
        BingoCard* const target = tree.Get(m_CardToUpdate);
        const SquareList squares = GetSquares(tree.Get(m_ListKey));
        if (!target || squares.empty())
            return STATE_FAILED;
        if (squares.front()->Card != target)  // which would be wiped before it is read
            Copy(squares, *target);
        return STATE_COMPLETE;
    }
    virtual void Copy(const SquareList& squares, BingoCard& target) = 0;
};

// Copies only the daubs, which score on the other card. Its own are gone, but for those of its bingos.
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

// Copies all but the numbers: daubs, bonuses, blockers and bingos. Nothing of it scores. The list only tells
// the card, and how many of its squares.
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

// Completes also without a square.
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
