#include "match/display/BallStackDisplay.h"

#include "app/BingoService.h"
#include "app/SceneObjectPool.h"
#include "match/BingoGame.h"

namespace bingo {

FIELDS(BingoBallDisplay, Images, LabelValue, Glow)
FIELDS(BallStackDisplay, ballPositions, ballStartPosition, ballEndPosition, tweenDuration, tweenMethod)

namespace {

constexpr const char* PoolOf(BallType type) {
    switch (type) {
        case BallType::Bonus:
            return "BingoBallBonus";
        case BallType::Added:
            return "BingoBallAdded";
        default:
            return "BingoBallStandard";
    }
}

void ReturnLater(Tween& tween) {
    tween.Then = [ball = Ref(&tween.Object())] { BingoService::Pool->ReturnObject(*ball); };
}

}  // namespace

void BingoBallDisplay::Init(const BingoBall& ball) {
    _pull = ball.Pull;
    if (ball.Value == 0)
        return;
    Object().Find<Sprite>()->Image = Images.at(GetColumnOfBall(ball.Value));
    LabelValue->Caption = std::to_string(ball.Value);
}

void BingoBallDisplay::OnFrame() {
    const bool canTap = BingoService::Game->GetBall(_pull).CanTap;
    Object().Find<Sprite>()->IsTouchable = canTap;
    if (Glow)
        Glow->SetActive(canTap);
}

void BingoBallDisplay::OnClick() {
    BingoService::Game->TapBall(_pull);
}

void BallStackDisplay::InitGameplay(const BingoGame&) {
    _balls.clear();
}

void BallStackDisplay::Insert(const BingoBall& ball) {
    SceneObject* const object = BingoService::Pool->SetObject(PoolOf(ball.Type), Object(), false);
    if (!object)
        return;
    StopTweens(*object);
    object->Position = ballStartPosition->Position;
    object->Scale = ballStartPosition->Scale;
    object->Find<BingoBallDisplay>()->Init(ball);
    object->SetActive(true);
    _balls[ball.Pull] = object;
}

void BallStackDisplay::Move(const BingoBall& ball, int place) {
    if (SceneObject* const object = GetBall(ball.Pull))
        Send(*object, *ballPositions.at(place));
}

void BallStackDisplay::Kick(const BingoBall& ball) {
    if (SceneObject* const object = Release(ball.Pull)) {
        Send(*object, *ballEndPosition);
        ReturnLater(*object->Find<TweenPosition>());
    }
}

void BallStackDisplay::Use(const BingoBall& ball) {
    if (SceneObject* const object = Release(ball.Pull))
        ReturnLater(StartTween<TweenScale>(*object, 1, {0.001F, 0.001F}, Easing::BounceOut));
}

void BallStackDisplay::Send(SceneObject& ball, const SceneObject& to) {
    StartTween<TweenPosition>(ball, tweenDuration, to.Position, tweenMethod);
    StartTween<TweenScale>(ball, tweenDuration, to.Scale);
}

SceneObject* BallStackDisplay::Release(int pull) {
    SceneObject* const ball = GetBall(pull);
    _balls.erase(pull);
    return ball;
}

SceneObject* BallStackDisplay::GetBall(int pull) const {
    const auto found = _balls.find(pull);
    return found != _balls.end() ? found->second.Get() : nullptr;
}

}  // namespace bingo
