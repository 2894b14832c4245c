#include "ui/Animators.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/Random.h"
#include "platform/scene/Tweens.h"

namespace bingo {

FIELDS(CustomAnimationScript, Duration, StartDelay, StartTime, Loop, PlayBackwards, ResetOnEnable,
       TimeIndependent, IsRelative, Space, XPosition, YPosition, ZRotation, Grow, XScale, YScale, Fade,
       Gradient, UOffset, VOffset, UScale, VScale, CALL(Reset))
FIELDS(Wave, Amplitude, Frequency, Phase, Offset, NoiseAmp)
FIELDS(PosBehaviourMod, VectorType, X, Y, Z, OffsetOnAwake)
FIELDS(ResetTweensOnEnable, WithChildren)
FIELDS(UiAlphaByRotationZ, Target, Strength)
FIELDS(SetEmissionFromState, StateObject, Invert)
FIELDS(ActivateRandomChild, DebugIndex, DebugDisable)
FIELDS(UILabelAnimation, Particles, Anim, CALL(OnChange))

void CustomAnimationScript::Reset() {
    _seconds = 0;
    _isPlaying = true;
}

void CustomAnimationScript::OnEnabled() {
    _lastRealTime = Object().Owner().Time.RealTime();
    if (ResetOnEnable)
        Reset();
}

// Reads the position only now, since a grid may have placed the object after its creation.
void CustomAnimationScript::OnStarted() {
    if (!IsRelative)
        return;
    const SceneObject& object = Object();
    _position = Space == Space::World ? object.WorldPosition() : object.Position;
    _rotation = Space == Space::World ? object.WorldRotation() : object.Rotation;
    _scale = object.Scale;
    _alpha = object.Alpha;
}

void CustomAnimationScript::OnFrame() {
    if (!_isPlaying)
        return;
    const Clock& time = Object().Owner().Time;
    const double now = TimeIndependent ? time.RealTime() : _lastRealTime + time.FrameSeconds;
    _seconds += std::max(now - std::exchange(_lastRealTime, now), 0.0);
    if (_seconds < StartDelay)
        return;

    const double played = _seconds - StartDelay + StartTime;
    _isPlaying = Duration > 0 && (Loop || played < Duration);
    const float factor = _isPlaying ? float(std::fmod(played, Duration) / Duration) : 1;
    Evaluate(PlayBackwards ? 1 - factor : factor);
}

void CustomAnimationScript::Evaluate(float factor) {
    const auto any = [](const auto&... curves) { return (!curves.Keys.empty() || ...); };
    const auto at = [&](const Curve& curve, float fallback) {
        return any(curve) ? curve.At(factor) : fallback;
    };
    SceneObject& object = Object();

    if (any(XPosition, YPosition)) {
        const Vector2 position = _position + Vector2{at(XPosition, 0), at(YPosition, 0)};
        if (Space == Space::World)
            object.SetWorldPosition(position);
        else
            object.Position = position;
    }
    if (any(ZRotation)) {
        const float rotation = _rotation + ZRotation.At(factor);
        if (Space == Space::World)
            object.SetWorldRotation(rotation);
        else
            object.Rotation = rotation;
    }
    if (any(Grow, XScale, YScale))
        object.Scale = _scale * Vector2{at(XScale, 1), at(YScale, 1)} * at(Grow, 1);
    if (any(Fade))
        object.Alpha = _alpha * Fade.At(factor);
    if (any(Gradient))
        Ref(object.Find<Widget>())->Tint = Gradient.At(factor);
    if (any(UOffset, VOffset, UScale, VScale)) {
        Rect& part = Ref(object.Find<Texture>())->Uv;
        part = {at(UOffset, part.X), at(VOffset, part.Y), at(UScale, part.Width), at(VScale, part.Height)};
    }
}

float Wave::At(double seconds) const {
    const float noise = NoiseAmp != 0 ? RandomFloat(*GeneralRandom, 0, 1) * NoiseAmp : 0;
    return float(std::sin((seconds + Phase) * Frequency)) * Amplitude + Offset + noise;
}

void PosBehaviourMod::OnCreated() {
    if (!OffsetOnAwake)
        return;
    X.Offset = Object().Position.X;
    Y.Offset = Object().Position.Y;
}

void PosBehaviourMod::OnFrame() {
    _seconds += Object().Owner().Time.FrameSeconds;
    if (VectorType == VectorType::Rotation)
        Object().Rotation = Z.At(_seconds);
    else
        (VectorType == VectorType::Scale ? Object().Scale : Object().Position) = {X.At(_seconds),
                                                                                  Y.At(_seconds)};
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
    const int count = int(Object().Children().size());
    if (DebugDisable || count == 0)
        return;
    const int drawn = GeneralRandom->Range(count);
    const int chosen = DebugIndex >= 0 && DebugIndex < count ? DebugIndex : drawn;
    for (int i = 0; i < count; ++i)
        Object().Children()[std::size_t(i)]->SetActive(i == chosen);
}

void UILabelAnimation::OnChange() {
    if (Particles)
        Particles->Play();
    if (Anim)
        Anim->Play();
}

}  // namespace bingo
