#include "match/behaviour/MatchNode.h"
#include "platform/scene/Scene.h"

// Nodes for the rules of the match: points, bingos, mystery balls, opponents, the power-play meter.
namespace bingo {

// --- Points, for the rest of the match ---

struct PPSetScoreModifier : MatchNode {
    float m_ScoreModifier = 1;  // for daubs
    void Act(BingoGame& game) override { game.BingoGameStatsHandler.ScoreModifier = m_ScoreModifier; }
};
FIELDS(PPSetScoreModifier, m_ScoreModifier)

struct PPDeactivateScoreModifier : MatchNode {
    void Act(BingoGame& game) override { game.BingoGameStatsHandler.ScoreModifier = 1; }
};
FIELDS(PPDeactivateScoreModifier)

// Sets the multiplier for daubs, but only with its first tick.
struct PPActivateScoreModifier : MatchNode {
    float m_ScoreModifier = 0;

    void Act(BingoGame& game) override {
        if (!std::exchange(_isActivated, true))
            game.BingoGameStatsHandler.ScoreModifier = m_ScoreModifier;
    }

  private:
    bool _isActivated = false;
};
FIELDS(PPActivateScoreModifier, m_ScoreModifier)

struct PPSetComboScoreModifier : MatchNode {
    float m_ComboScoreModifier = 1;
    void Act(BingoGame& game) override {
        game.BingoGameStatsHandler.ScoreComboModifier = m_ComboScoreModifier;
    }
};
FIELDS(PPSetComboScoreModifier, m_ComboScoreModifier)

// --- The room ---

// Adds bingos to the room.
struct PPSetExtraBingoModifier : MatchNode {
    int m_ExtraBingos = 0;
    void Act(BingoGame& game) override {
        if (m_ExtraBingos > 0)
            game.BingoGameStatsHandler.BingoCounter.OffsetBingoLimit(m_ExtraBingos);
    }
};
FIELDS(PPSetExtraBingoModifier, m_ExtraBingos)

struct PPSetExtraMysteryBallChance : MatchNode {
    int m_ExtraBallChance = 50;  // in percent, plus 1: 50 means 49 %
    void Act(BingoGame& game) override { game.BallHopper.DoubleMysteryBallChance = m_ExtraBallChance; }
};
FIELDS(PPSetExtraMysteryBallChance, m_ExtraBallChance)

// Delays the opponents' calls by a number of balls. Fails if it is below 1.
struct PPDelayOpponentCalls : BehaviourTreeNode {
    KeyTo<int> m_BallCount = "BallCount";

    STATUS Tick(BehaviourTree& tree) override {
        BingoGame& game = *BingoService::Game;
        const int ballCount = tree.Get(m_BallCount);
        if (ballCount < 1)
            return STATE_FAILED;
        game.OpponentActionManager.OffsetTimeActionDelay(ballCount * game.BallHopper.TimeBetweenBallsMatch);
        return STATE_COMPLETE;
    }
};
FIELDS(PPDelayOpponentCalls, m_BallCount)

struct PPHasCardCount : BehaviourTreeNode {
    int m_Min = 0;
    int m_Max = 0;

    STATUS Tick(BehaviourTree&) override {
        const int cardCount = int(BingoService::Game->Cards.size());
        return CompleteIf(cardCount >= m_Min && cardCount <= m_Max);
    }
};
FIELDS(PPHasCardCount, m_Min, m_Max)

// --- The meter ---

struct PPSetBusyNode : MatchNode {
    bool m_setBusy = false;
    void Act(BingoGame& game) override { game.PowerPlayMeter.SetBusy(m_setBusy); }
};
FIELDS(PPSetBusyNode, m_setBusy)

struct PPGetPowerPlayMeterIcon : BehaviourTreeNode {
    KeyTo<int> m_SelectedIcon = "Selected_PP_Icon";  // the slot of the icon
    KeyTo<Ref<SceneObject>> m_SelectedObject = "Selected_PP_SceneObject";
    int m_IconIndex = 0;

    STATUS Tick(BehaviourTree& tree) override {
        BingoGame& game = *BingoService::Game;
        if (!HasIcon(m_IconIndex))
            return STATE_FAILED;
        tree.Set(m_SelectedIcon, m_IconIndex);
        tree.Set(m_SelectedObject, game.View->ObjectAt({MatchPlace::MeterIcon, 0, m_IconIndex}));
        return STATE_COMPLETE;
    }
};
FIELDS(PPGetPowerPlayMeterIcon, m_SelectedIcon, m_SelectedObject, m_IconIndex)

}  // namespace bingo
