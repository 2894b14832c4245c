#include "app/BingoService.h"
#include "match/BingoGame.h"

// What any tree can use of the running match: its chance, its cards and its counts.
namespace bingo {

// Completes with a chance of "DIE_TARGET" in 100.
struct RollDieNode : BehaviourTreeNode {
    KeyTo<int> m_RandomMax = "DIE_TARGET";
    int m_RangeMin = 0;
    int m_RangeMax = 100;

    STATUS Tick(BehaviourTree& tree) override {
        const int roll = BingoService::Game->PlayerRandom.Range(m_RangeMin, m_RangeMax);
        return CompleteIf(roll < tree.Get(m_RandomMax));
    }
};
FIELDS(RollDieNode, m_RandomMax, m_RangeMin, m_RangeMax)

// Draws an item, and takes it off the list. Fails when none is left.
struct SelectRandomItemFromListNode : BehaviourTreeNode {
    BlackboardKey m_Selection = "Random_Item_Selected";
    KeyTo<BlackboardList> m_ItemList = "Item_List";
    bool m_RemoveOnSelect = true;

    STATUS Tick(BehaviourTree& tree) override {
        const BlackboardList items = tree.Get(m_ItemList);
        if (!items || items->empty())
            return STATE_FAILED;
        const auto item = items->begin() + BingoService::Game->GameRandom.Range(0, int(items->size()));
        tree.Set(m_Selection, *item);
        if (m_RemoveOnSelect)
            items->erase(item);
        return STATE_COMPLETE;
    }
};
FIELDS(SelectRandomItemFromListNode, m_Selection, m_ItemList, m_RemoveOnSelect)

// Ticks its child once for each card.
struct LoopBingoCardsDecorator : DecoratorNode {
    KeyTo<int> m_BingoCardIdKey = "CARD_ID_LOOP";
    bool m_FailOnChildFailed = false;

    STATUS Tick(BehaviourTree& tree) override {
        for (const BingoCard& card : BingoService::Game->Cards) {
            tree.Set(m_BingoCardIdKey, card.Id);
            if (TickChild(tree) == STATE_FAILED && m_FailOnChildFailed)
                return STATE_FAILED;
        }
        return STATE_COMPLETE;
    }
};
FIELDS(LoopBingoCardsDecorator, m_BingoCardIdKey, m_FailOnChildFailed)

struct AwardTrophyRequirementNode : BehaviourTreeNode {
    std::string m_Requirement;
    int m_AddTo = 0;

    STATUS Tick(BehaviourTree&) override {
        BingoService::Game->SendRequirement(m_Requirement, m_AddTo);
        return STATE_COMPLETE;
    }
};
FIELDS(AwardTrophyRequirementNode, m_Requirement, m_AddTo)

}  // namespace bingo
