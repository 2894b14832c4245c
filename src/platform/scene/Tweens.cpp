#include "platform/scene/Tweens.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/text/StringFormatter.h"

namespace bingo {

FIELDS(Tween, Duration, Delay, Method, Repeat, StartsByItself, Finished)
FIELDS(TweenPosition, BASE(Tween), From, To)
FIELDS(TweenRotation, BASE(Tween), From, To)
FIELDS(TweenScale, BASE(Tween), From, To)
FIELDS(TweenAlpha, BASE(Tween), From, To)
FIELDS(TweenColour, BASE(Tween), From, To)
FIELDS(UITweenLabelValue, BASE(Tween), From, To, RoundToInt, Delimited, Prefix, Suffix)

void Tween::SetFactor(float factor) {
    _factor = factor;
    _waited = 0;
    Sample(Ease(Method, factor));
}

void Tween::Play(int direction) {
    _direction = direction;
    _isPlaying = true;
    StartsByItself = false;  // otherwise OnStarted would play it forwards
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
    constexpr float Rounding = 1e-4f;  // of many small steps, which must not delay the end by a frame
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

UITweenLabelValue& UITweenLabelValue::Begin(const Label& label, double targetValue, double startValue,
                                            float duration) {
    auto& count = label.Object().FindOrAdd<UITweenLabelValue>();
    count._shown = startValue;
    return StartTween<UITweenLabelValue>(label.Object(), duration, targetValue, count.Method);
}

void UITweenLabelValue::Complete() {
    Stop();
    SetFactor(1);
}

void UITweenLabelValue::Sample(float factor) {
    const bool isSteady =
        Method == Easing::EaseIn || Method == Easing::EaseOut || Method == Easing::EaseInOut;
    Set(Factor() >= 1 ? To : Mix(From, To, isSteady ? factor : Factor()));
}

void UITweenLabelValue::Set(const double& value) {
    _shown = value;
    std::string number;
    if (RoundToInt) {
        const std::int64_t whole = std::llrint(value);
        number = Delimited ? Format(whole) : std::to_string(whole);
    } else if (Delimited) {
        // Rounds to four digits before cutting to two, since 0.29 is stored as slightly less.
        const std::int64_t hundredths = std::llrint(std::abs(value) * 10'000) / 100;
        number = fmt::format("{}{}.{:02}", value < 0 ? "-" : "", Format(hundredths / 100), hundredths % 100);
    } else {
        number = fmt::format("{}", value);
    }
    Ref(Object().Find<Label>())->Caption = Prefix + number + Suffix;
}

}  // namespace bingo
