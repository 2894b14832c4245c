#include "platform/Tweens.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/StringFormatter.h"

namespace bingo {

FIELDS(Tween, Duration, Delay, Method, Repeat, StartsByItself, Finished)
FIELDS(TweenPosition, BASE(Tween), From, To)
FIELDS(TweenRotation, BASE(Tween), From, To)
FIELDS(TweenScale, BASE(Tween), From, To)
FIELDS(TweenAlpha, BASE(Tween), From, To)
FIELDS(TweenColour, BASE(Tween), From, To)
FIELDS(TweenCount, BASE(Tween), From, To, Prefix, Suffix)

void Tween::SetFactor(float factor) {
    _factor = factor;
    _waited = 0;
    Sample(Ease(Method, factor));
}

void Tween::Play(int direction) {
    _direction = direction;
    _isPlaying = true;
    StartsByItself = false;  // not again, should it be stopped before its first frame
}

void Tween::OnStarted() {
    if (!StartsByItself || _factor > 0)
        return;
    Reset();
    PlayForward();
}

void Tween::OnFrame() {
    if (!_isPlaying)
        return;
    float seconds = float(Object().Owner().Time.FrameSeconds);
    if (_waited < Delay) {
        _waited += seconds;
        seconds = _waited - Delay;
        if (seconds <= 0)
            return;
    }

    float factor = Duration > 0 ? _factor + float(_direction) * seconds / Duration : float(_direction > 0);
    constexpr float Rounding = 1e-4f;  // of many small steps: nothing may end a frame late for it
    const bool isThere = _direction > 0 ? factor >= 1 - Rounding : factor <= Rounding;
    if (isThere && Repeat == Repeat::Loop)
        factor = std::max(factor - float(_direction), 0.0f);
    if (isThere && Repeat == Repeat::PingPong) {
        factor = _direction > 0 ? 2 - factor : -factor;
        _direction = -_direction;
    }
    const bool isOver = isThere && Repeat == Repeat::Once;
    _factor = isOver ? float(_direction > 0) : std::clamp(factor, 0.0f, 1.0f);
    Sample(Ease(Method, _factor));
    if (!isOver)
        return;

    _isPlaying = false;
    const std::function<void()> then = std::exchange(Then, {});
    Guard([&] { Finished.Raise(); });
    if (then)
        Guard(then);
}

Routine<> TweenEnd(Ref<Tween> tween) {
    while (tween && tween->IsPlaying() && tween->IsRunning())
        co_await NextStep();
}

void StopTweens(SceneObject& object) {
    for (auto& component : object.Components())
        if (Tween* tween = dynamic_cast<Tween*>(component.get())) {
            tween->Stop();
            tween->Then = {};
        }
}

Colour TweenColour::Get() const {
    return Ref(Object().Find<Widget>())->Tint;
}

void TweenColour::Set(const Colour& value) {
    Ref(Object().Find<Widget>())->Tint = value;
}

void TweenCount::Set(const double& value) {
    _shown = value;
    Ref(Object().Find<Label>())->Caption = Prefix + Format(std::int64_t(std::llround(value))) + Suffix;
}

}  // namespace bingo
