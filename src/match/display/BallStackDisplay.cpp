#include "match/display/BallStackDisplay.h"

#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "match/BingoGame.h"
#include "match/display/MatchEffects.h"

namespace bingo {

FIELDS(BingoBallDisplay, Images, LabelValue, Glow, Moves)
FIELDS(BallStackDisplay, ballPositions, ballStartPosition, ballEndPosition, KickerPosition, tweenDuration,
       tweenMethod)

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

BingoBallDisplay* GetBall(const BingoBall& ball, SceneObject& parent) {
    SceneObject* const object = BingoService::Pool->SetObject(PoolOf(ball.Type), parent, false);
    BingoBallDisplay* const display = object ? object->Find<BingoBallDisplay>() : nullptr;
    if (display)
        display->Init(ball);
    return display;
}

void BallStackDisplay::InitGameplay(const BingoGame&) {
    _balls.clear();
}

void BallStackDisplay::Insert(const BingoBall& ball) {
    BingoBallDisplay* const display = GetBall(ball, Object());
    if (!display)
        return;
    SceneObject& object = display->Object();
    StopTweens(object);
    object.Position = ballStartPosition->Position;
    object.Scale = ballStartPosition->Scale;
    object.SetActive(true);
    display->Moves->Play("ballRelease");
    _balls[ball.Pull] = display;
}

void BallStackDisplay::Move(const BingoBall& ball, int place) {
    BingoBallDisplay* const display = FindBall(ball.Pull);
    if (!display)
        return;
    const SceneObject& to = *ballPositions.at(place);
    if (place > 0 && int(to.Position.Y) != int(display->Object().Position.Y))
        display->Moves->Play("balldrop");
    Send(display->Object(), to);
}

// A mystery ball can be tapped until it has left, so FindBall must find it until then.
void BallStackDisplay::Kick(const BingoBall& ball) {
    const BingoBallDisplay* const display = FindBall(ball.Pull);
    if (!display)
        return;
    Send(display->Object(), *ballEndPosition);
    display->Object().Find<TweenPosition>()->Then = [this, pull = ball.Pull] {
        if (const BingoBallDisplay* const gone = Release(pull))
            BingoService::Pool->ReturnObject(gone->Object());
    };
}

void BallStackDisplay::Use(const BingoBall& ball) {
    if (const BingoBallDisplay* const display = Release(ball.Pull))
        ReturnLater(StartTween<TweenScale>(display->Object(), 1, {0.001F, 0.001F}, Easing::BounceOut));
}

void BallStackDisplay::ShowAdded(int count) {
    SetKicker("x" + std::to_string(count), KickerPosition ? *KickerPosition : Object());
    BingoService::Pool->SetObject("vfx_starspinner", *ballPositions.front());
}

void BallStackDisplay::Send(SceneObject& ball, const SceneObject& to) {
    StartTween<TweenPosition>(ball, tweenDuration, to.Position, tweenMethod);
    StartTween<TweenScale>(ball, tweenDuration, to.Scale);
}

BingoBallDisplay* BallStackDisplay::Release(int pull) {
    BingoBallDisplay* const ball = FindBall(pull);
    _balls.erase(pull);
    return ball;
}

BingoBallDisplay* BallStackDisplay::FindBall(int pull) const {
    const auto found = _balls.find(pull);
    return found != _balls.end() ? found->second.Get() : nullptr;
}

}  // namespace bingo
