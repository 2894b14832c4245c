#pragma once
#include <map>

#include "match/BingoBall.h"
#include "match/display/MatchPanels.h"
#include "platform/scene/Tweens.h"

namespace bingo {

// A called ball, on the sprite that it shows. Mystery balls, and those that a player added, glow for as long
// as they can be tapped.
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

// One of its kind that shows it, hidden in the middle of that parent. None without its pool.
BingoBallDisplay* GetBall(const BingoBall& ball, SceneObject& parent);

// The row of the latest balls.
class BallStackDisplay : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void Insert(const BingoBall& ball);
    void Move(const BingoBall& ball, int place);
    void Kick(const BingoBall& ball);
    void Use(const BingoBall& ball);
    void ShowAdded(int count);  // balls that a player has put into the hopper

    BingoBallDisplay* FindBall(int pull) const;  // none when it is gone

    List<Ref<SceneObject>> ballPositions;  // the newest in front
    Ref<SceneObject> ballStartPosition, ballEndPosition;
    Ref<SceneObject> KickerPosition;
    float tweenDuration = 1;
    Easing tweenMethod = Easing::BounceIn;

  private:
    void Send(SceneObject& ball, const SceneObject& to);
    BingoBallDisplay* Release(int pull);

    std::map<int, Ref<BingoBallDisplay>> _balls;  // by their pulls
};

}  // namespace bingo
