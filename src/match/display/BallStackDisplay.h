#pragma once
#include <map>

#include "match/BingoBall.h"
#include "match/display/MatchPanels.h"
#include "platform/scene/Tweens.h"

namespace bingo {

// A called ball, as a component of its sprite. Mystery and added balls glow while they can be tapped.
class BingoBallDisplay : public Component {
  public:
    void Init(const BingoBall& ball);

    void OnFrame() override;
    void OnClick() override;

    List<std::string> Images;  // by column
    Ref<Label> LabelValue;
    Ref<SceneObject> Glow;
    Ref<ClipPlayer> Moves;  // "ballRelease" when it comes, "balldrop" when it falls to a lower place

  private:
    int _pull = 0;
};

// Takes a display for the ball from its pool, hidden in the middle of the parent. Null without a pool.
BingoBallDisplay* GetBall(const BingoBall& ball, SceneObject& parent);

// The row of the latest balls.
class BallStackDisplay : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void Insert(const BingoBall& ball);
    void Move(const BingoBall& ball, int place);
    void Kick(const BingoBall& ball);
    void Use(const BingoBall& ball);
    void ShowAdded(int count);  // shows how many balls a power play has added

    BingoBallDisplay* FindBall(int pull) const;  // null once it is gone

    List<Ref<SceneObject>> ballPositions;  // by place, the newest ball's first
    Ref<SceneObject> ballStartPosition, ballEndPosition;
    Ref<SceneObject> KickerPosition;
    float tweenDuration = 1;
    Easing tweenMethod = Easing::BounceIn;

  private:
    void Send(SceneObject& ball, const SceneObject& to);
    BingoBallDisplay* Release(int pull);

    std::map<int, Ref<BingoBallDisplay>> _balls;  // by BingoBall::Pull
};

}  // namespace bingo
