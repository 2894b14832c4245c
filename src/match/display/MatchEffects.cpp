#include "match/display/MatchEffects.h"

#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/SceneObjectPool.h"
#include "match/BingoDefines.h"
#include "platform/Tweens.h"

namespace bingo {

FIELDS(PooledEffect, Duration)
FIELDS(SoundWhileShown, SoundId)
FIELDS(FlipperFlycon, iconSprite, iconDaub, LabelValue, Balls, ScaleTo)

void PooledEffect::OnEnabled() {
    Object().Owner().CallLater({this, &PooledEffect::Return}, Duration);
}

void PooledEffect::OnDisabled() {
    Object().Owner().CancelCalls({this, &PooledEffect::Return});
}

void PooledEffect::Return() {
    BingoService::Pool->ReturnObject(Object());
}

void SoundWhileShown::OnEnabled() {
    BingoService::Audio->PlaySfx(SoundId);
}

void SoundWhileShown::OnDisabled() {
    BingoService::Audio->StopSfx(SoundId);
}

void FlipperFlycon::ShowBonus(std::string_view sprite) {
    iconSprite->Image = sprite;
    iconSprite->Object().SetActive(true);
    iconDaub->Object().SetActive(false);
    LabelValue->Caption.clear();
}

void FlipperFlycon::ShowDaub() {
    iconSprite->Object().SetActive(false);
    iconDaub->Object().SetActive(true);
    iconDaub->SetDaub(true);
}

void FlipperFlycon::ShowBall(int ballValue) {
    ShowBonus(Balls.at(GetColumnOfBall(ballValue)));
    LabelValue->Caption = std::to_string(ballValue);
}

void FlipperFlycon::Fly(Vector2 from, Vector2 to, float seconds) {
    constexpr Vector2 Smallest{0.001F, 0.001F};
    SceneObject& object = Object();
    StopTweens(object);
    object.SetActive(true);
    object.Position = object.Parent()->ToLocal(from);
    object.Scale = Smallest;
    StartTween<TweenPosition>(object, seconds, object.Parent()->ToLocal(to), Easing::EaseInOut).Then =
        [&object] { BingoService::Pool->ReturnObject(object); };
    StartTween<TweenScale>(object, seconds / 2, Vector2{1, 1} * ScaleTo).Repeat = Repeat::PingPong;
}

}  // namespace bingo
