#include "app/WorldStateKeys.h"
#include "match/behaviour/MatchNode.h"

// Nodes for any tree that runs during a match: dice, cards, requirements, opponents and the power-play meter.
namespace bingo {

// Draws a number from m_RangeMin to m_RangeMax - 1. Completes if it is below "DIE_TARGET".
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

// Draws a random item and, by default, removes it from the list. Fails if the list is empty.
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

// Completes if the match is in one of the chosen states.
struct CheckBingoGameStateNode : BehaviourTreeNode {
    bool m_ReturnRunningOnFail = false;
    bool m_IsDataLoaded = false;
    bool m_IsSetup = false;
    bool m_IsCountdown = false;
    bool m_IsGamePlay = false;

    STATUS Tick(BehaviourTree&) override {
        const std::string state = BingoService::WorldState->GetEntry(WorldStateKeys::GAMESTATE_ACTUAL, "");
        const bool isNamed = (m_IsDataLoaded && state == AppState::BINGO_GAME_STATE_DATA_LOADED) ||
                             (m_IsSetup && state == AppState::BINGO_GAME_STATE_HAS_SETUP) ||
                             (m_IsCountdown && state == AppState::BINGO_GAME_STATE_COUNTDOWN) ||
                             (m_IsGamePlay && state == AppState::BINGO_GAME_STATE_PLAY);
        return CompleteIf(isNamed, m_ReturnRunningOnFail ? STATE_RUNNING : STATE_FAILED);
    }
};
FIELDS(CheckBingoGameStateNode, m_ReturnRunningOnFail, m_IsDataLoaded, m_IsSetup, m_IsCountdown, m_IsGamePlay)

// Makes an opponent call bingo.
struct AICallBingoNode : MatchNode {
    void Act(BingoGame& game) override {
        game.BingoGameCallHandler.OnBingoCallOpponent(game.OpponentsManager.GetSocialUserForAction());
    }
};
FIELDS(AICallBingoNode)

struct HasFullMeterNode : BehaviourTreeNode {
    STATUS Tick(BehaviourTree&) override {
        return CompleteIf(BingoService::Game->PowerPlayMeter.HeatCollector.IsFull());
    }
};
FIELDS(HasFullMeterNode)

struct WaitForFullHeatNode : BehaviourTreeNode {
    STATUS Tick(BehaviourTree&) override {
        return CompleteIf(BingoService::Game->PowerPlayMeter.HeatCollector.IsFull(), STATE_RUNNING);
    }
};
FIELDS(WaitForFullHeatNode)

// Fires the power play of a slot, once. Fails while it can't be fired.
struct ActivateTreatNode : BehaviourTreeNode {
    KeyTo<int> m_TreatActivatedID = "TREAT_ACTIVATED_ID";
    KeyTo<bool> m_TreatIsActivated = "TREAT_IS_ACTIVATED";
    int m_TreatToUseIndex = 0;

    STATUS Tick(BehaviourTree& tree) override {
        if (tree.Get(m_TreatIsActivated))
            return STATE_COMPLETE;
        PowerPlayMeter& meter = BingoService::Game->PowerPlayMeter;
        if (!HasIcon(m_TreatToUseIndex) || meter.Icons()[m_TreatToUseIndex].State != PowerPlayState::ENABLED)
            return STATE_FAILED;
        tree.Set(m_TreatActivatedID, m_TreatToUseIndex);
        meter.SelectIcon(m_TreatToUseIndex);
        tree.Set(m_TreatIsActivated, true);
        return STATE_COMPLETE;
    }
};
FIELDS(ActivateTreatNode, m_TreatActivatedID, m_TreatIsActivated, m_TreatToUseIndex)

}  // namespace bingo
