#include "match/behaviour/MatchNode.h"

// Nodes for balls, their hopper and the pace of the match. "Flipper balls" are mystery balls.
namespace bingo {

// --- What comes next ---

struct HopperPullBallNode : MatchNode {
    void Act(BingoGame& game) override { game.PullBall(); }
};
FIELDS(HopperPullBallNode)

struct HopperPresetBallNode : BehaviourTreeNode {
    KeyTo<int> m_PresetValue = "PresetBallValue";

    STATUS Tick(BehaviourTree& tree) override {
        const int ballValue = tree.Get(m_PresetValue);
        if (ballValue < 1)
            return STATE_FAILED;
        BingoService::Game->BallHopper.EnqueuePresetBallBingo(ballValue);
        return STATE_COMPLETE;
    }
};
FIELDS(HopperPresetBallNode, m_PresetValue)

struct HopperPresetBallBonusNode : BehaviourTreeNode {
    KeyTo<int> m_PresetBonusType = "PresetBallBonusType";  // a RoomBonus
    KeyTo<int> m_PresetBonusCount = "PresetBallBonusCount";

    STATUS Tick(BehaviourTree& tree) override {
        const int bonus = tree.Get(m_PresetBonusType);
        if (bonus < 1)
            return STATE_FAILED;
        BingoService::Game->BallHopper.EnqueuePresetBallBonus(bonus, tree.Get(m_PresetBonusCount));
        return STATE_COMPLETE;
    }
};
FIELDS(HopperPresetBallBonusNode, m_PresetBonusType, m_PresetBonusCount)

// Queues a mystery ball after m_FlipperPostCount random numbers.
struct SetNextFlipperBallNode : MatchNode {
    int m_FlipperPostCount = 0;
    int m_FlipperBallType = -1;  // a RoomBonus; -1: a bonus without effect

    void Act(BingoGame& game) override {
        for (int i = std::min(m_FlipperPostCount, BingoDefines::BallNumber); i > 0; --i)
            game.BallHopper.EnqueuePresetBallBingo(0);
        game.BallHopper.EnqueuePresetBallBonus(m_FlipperBallType, 0);
    }
};
FIELDS(SetNextFlipperBallNode, m_FlipperPostCount, m_FlipperBallType)

// Adds balls with the square's number. Fails if it was already called.
struct HopperAddBallNode : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";
    KeyTo<int> m_AddCount = "AddBallCount";

    STATUS Tick(BehaviourTree& tree) override {
        BingoGame& game = *BingoService::Game;
        const BingoSquare* const square = tree.Get(m_SquareSelected);
        if (!square || !game.BallHopper.TryAddBallValue(square->GetValue(), tree.Get(m_AddCount)))
            return STATE_FAILED;
        game.View->PlaySfx(AudioDefs::ADD_BALL_CONFIRM);
        return STATE_COMPLETE;
    }
};
FIELDS(HopperAddBallNode, m_SquareSelected, m_AddCount)

// Shows the added balls flying in.
struct AddBallAnimationNode : BehaviourTreeNode {
    KeyTo<BingoSquare*> m_SquareSelected = "Square_Selected";
    KeyTo<int> m_AddCount = "AddBallCount";

    STATUS Tick(BehaviourTree& tree) override {
        const BingoSquare* const square = tree.Get(m_SquareSelected);
        if (square)
            BingoService::Game->View->FlyAddedBall(*square, tree.Get(m_AddCount));
        return CompleteIf(square);
    }
};
FIELDS(AddBallAnimationNode, m_SquareSelected, m_AddCount)

struct SetFlipperBallsEnabledNode : MatchNode {
    bool m_FlipperBallsEnabled = true;
    void Act(BingoGame& game) override { game.RoomBonusManager.BonusBallsEnabled = m_FlipperBallsEnabled; }
};
FIELDS(SetFlipperBallsEnabledNode, m_FlipperBallsEnabled)

// --- Pace ---

// Makes the next ball due at once.
struct ResetBallHopperTimerNode : MatchNode {
    void Act(BingoGame& game) override { game.BallHopper.TimeAfterBall = game.BallHopper.TimeBetweenBalls; }
};
FIELDS(ResetBallHopperTimerNode)

struct PauseBallHopperNode : MatchNode {
    bool m_SetPaused = false;
    void Act(BingoGame& game) override { game.HopperPaused = m_SetPaused; }
};
FIELDS(PauseBallHopperNode, m_SetPaused)

struct SetGameSpeedNode : MatchNode {
    float m_GameSpeed = 5;  // seconds between two balls
    void Act(BingoGame& game) override { game.BallHopper.TimeBetweenBalls = m_GameSpeed; }
};
FIELDS(SetGameSpeedNode, m_GameSpeed)

// Does nothing and completes, where an unknown node would fail.
struct PauseGameNode : BehaviourTreeNode {};
FIELDS(PauseGameNode)

// --- The ball called last ---

struct CheckIfFlipperBallNode : BehaviourTreeNode {
    STATUS Tick(BehaviourTree&) override {
        const BingoBall* const ball = BingoService::Game->LastBallCalled();
        return CompleteIf(ball && ball->Type == BallType::Bonus);
    }
};
FIELDS(CheckIfFlipperBallNode)

// Taps the last ball.
struct BingoBallClickNode : BehaviourTreeNode {
    STATUS Tick(BehaviourTree&) override {
        BingoGame& game = *BingoService::Game;
        const BingoBall* const ball = game.LastBallCalled();
        if (ball)
            game.TapBall(ball->Pull);
        return CompleteIf(ball);
    }
};
FIELDS(BingoBallClickNode)

// Waits for a ball after "BALL_SEQUENCE", and updates that key. Fails if no ball is left, but waits for ever
// if the last ball was of the wrong kind.
struct WaitForNewBallNode : BehaviourTreeNode {
    bool m_FlipperBall = false;   // waits only for a mystery ball
    bool m_StandardBall = false;  // waits only for a number
    KeyTo<int> m_ballValueKey = "LAST_BALL_VALUE";
    KeyTo<int> m_ballSequenceKey = "BALL_SEQUENCE";

    STATUS Tick(BehaviourTree& tree) override {
        const BingoGame& game = *BingoService::Game;
        const int ballSequence = game.BallHopper.BallSequenceAll;
        if (tree.Get(m_ballSequenceKey) >= ballSequence)
            return game.BallHopper.HasBalls() ? STATE_RUNNING : STATE_FAILED;
        const BingoBall* const ball = game.LastBallCalled();
        if (!ball || (ball->Value > 0 ? m_FlipperBall : m_StandardBall))
            return STATE_RUNNING;
        tree.Set(m_ballValueKey, ball->Value);
        tree.Set(m_ballSequenceKey, ballSequence);
        return STATE_COMPLETE;
    }
};
FIELDS(WaitForNewBallNode, m_FlipperBall, m_StandardBall, m_ballValueKey, m_ballSequenceKey)

}  // namespace bingo
