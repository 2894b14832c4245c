#include "ui/Animators.h"

#include <algorithm>
#include <cmath>

#include "foundation/Random.h"
#include "platform/Tweens.h"

namespace bingo {

FIELDS(CurveAnimator, Duration, StartDelay, Loop, ResetOnEnable, X, Y, Turn, Grow, GrowX, GrowY, Fade,
       Colours)
FIELDS(ResetTweensOnEnable, WithChildren)
FIELDS(UiAlphaByRotationZ, Target, Strength)
FIELDS(SetEmissionFromState, StateObject, Invert)
FIELDS(ActivateRandomChild)

void CurveAnimator::OnEnabled() {
    if (!ResetOnEnable)
        return;
    _seconds = 0;
    _isPlaying = true;
}

// By now a grid has put it in its place.
void CurveAnimator::OnStarted() {
    _position = Object().Position;
    _rotation = Object().Rotation;
    _scale = Object().Scale;
    _alpha = Object().Alpha;
}

void CurveAnimator::OnFrame() {
    if (!_isPlaying)
        return;
    _seconds += float(Object().Owner().Time.FrameSeconds);
    const float seconds = _seconds - StartDelay;
    if (seconds < 0)
        return;
    _isPlaying = Duration > 0 && (Loop || seconds < Duration);
    Show(_isPlaying ? std::fmod(seconds, Duration) / Duration : 1);
}

void CurveAnimator::Show(float share) {
    const auto at = [&](const Curve& curve, float missing) {
        return curve.Keys.empty() ? missing : curve.At(share);
    };
    SceneObject& object = Object();
    if (!X.Keys.empty() || !Y.Keys.empty())
        object.Position = _position + Vector2{at(X, 0), at(Y, 0)};
    if (!Turn.Keys.empty())
        object.Rotation = _rotation + Turn.At(share);
    if (!Grow.Keys.empty() || !GrowX.Keys.empty() || !GrowY.Keys.empty())
        object.Scale = _scale * Vector2{at(GrowX, 1), at(GrowY, 1)} * at(Grow, 1);
    if (!Fade.Keys.empty())
        object.Alpha = _alpha * Fade.At(share);
    if (!Colours.Keys.empty())
        Ref(object.Find<Widget>())->Tint = Colours.At(share);
}

void ResetTweensOnEnable::OnEnabled() {
    for (Tween* tween : Object().FindAllBelow<Tween>())
        if (WithChildren || &tween->Object() == &Object()) {
            tween->Reset();
            tween->PlayForward();
        }
}

void UiAlphaByRotationZ::OnStarted() {
    _last = Target->Rotation;
}

void UiAlphaByRotationZ::OnFixedStep() {
    const float rotation = Target->Rotation;
    Object().Alpha = std::min(std::abs(rotation - _last) * Strength, 1.0f);
    _last = rotation;
}

void SetEmissionFromState::OnFixedStep() {
    Ref(Object().Find<Particles>())->IsEmitting = StateObject->IsActive() != Invert;
}

void ActivateRandomChild::OnCreated() {
    const auto children = Object().Children();
    const int chosen = children.empty() ? 0 : GeneralRandom->Range(int(children.size()));
    for (int i = 0; i < int(children.size()); ++i)
        children[std::size_t(i)]->SetActive(i == chosen);
}

}  // namespace bingo
