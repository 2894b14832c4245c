#include "platform/scene/ClipPlayer.h"

#include <algorithm>
#include <cmath>

namespace bingo {

FIELDS(ClipTrack, Target, Field, Keys)
FIELDS(ClipCall, At, Operation)
FIELDS(AnimationClip, Name, Tracks, Calls)
FIELDS(ClipPlayer, Clips, StartsByItself, Loops, Speed, Finished)

namespace {

// Sets every number of a value, so that one curve can drive both width and height.
bool SetNumbers(const TypeEntry& type, void* value, float number) {
    switch (type.Kind) {
        case PrimitiveType::Bool:
            *static_cast<bool*>(value) = number >= 0.5f;
            return true;
        case PrimitiveType::Int32:
            *static_cast<std::int32_t*>(value) = std::int32_t(std::lround(number));
            return true;
        case PrimitiveType::Float:
            *static_cast<float*>(value) = number;
            return true;
        case PrimitiveType::Double:
            *static_cast<double*>(value) = number;
            return true;
        case PrimitiveType::Record:
            return !type.Fields.empty() && std::ranges::all_of(type.Fields, [&](const MemberEntry& field) {
                return SetNumbers(field.ValueType(), field.In(value), number);
            });
        default:
            return false;
    }
}

// Sets the field at a path such as "Position.Y".
bool SetField(const TypeEntry& type, void* value, std::string_view path, float number) {
    if (path.empty())
        return SetNumbers(type, value, number);
    const auto dot = std::min(path.find('.'), path.size());
    const MemberEntry* field = type.Find(path.substr(0, dot));
    return field && SetField(field->ValueType(), field->In(value),
                             path.substr(std::min(dot + 1, path.size())), number);
}

bool Show(const ClipTrack& track, SceneObject& player, float time) {
    SceneObject* target = track.Target.empty() ? &player : player.FindDescendant(track.Target);
    if (!target)
        return false;
    const float number = track.Keys.At(time);
    if (track.Field == "Active") {
        if (target->IsSelfActive() != (number >= 0.5f))
            target->SetActive(number >= 0.5f);
        return true;
    }
    if (SetField(TypeOf<SceneObject>(), target, track.Field, number))
        return true;
    return std::ranges::any_of(target->Components(), [&](const std::unique_ptr<Component>& component) {
        const std::string_view name = component->Fields().Name;
        std::string_view path = track.Field;
        if (path.substr(0, path.find('.')) == name && path.size() > name.size())
            path.remove_prefix(name.size() + 1);  // "AnimatedAlpha.Alpha" isn't the object's own Alpha
        return SetField(component->Fields(), dynamic_cast<void*>(component.get()), path, number);
    });
}

}  // namespace

float AnimationClip::Length() const {
    float length = 0;
    for (const ClipTrack& track : Tracks)
        length = std::max(length, track.Keys.Length());
    for (const ClipCall& call : Calls)
        length = std::max(length, call.At);
    return length;
}

void ClipPlayer::Play(std::string_view name) {
    const auto clip = name.empty() ? Clips.begin() : std::ranges::find(Clips, name, &AnimationClip::Name);
    if (clip == Clips.end())
        return LogWarning(Object().Name + " has no clip \"" + std::string(name) + "\"");
    _current = &*clip;
    _isPlaying = true;
    _time = Speed < 0 ? clip->Length() : 0;
    for (const ClipTrack& track : clip->Tracks)
        if (!Show(track, Object(), _time))
            LogWarning(Object().Name + ", clip \"" + clip->Name + "\": there is no " +
                       (track.Target.empty() ? "" : track.Target + '/') + track.Field);
}

void ClipPlayer::SetTime(float seconds) {
    _time = seconds;
    if (Clips.empty())
        return;
    for (const ClipTrack& track : (_current ? *_current : Clips[0]).Tracks)
        Show(track, Object(), seconds);
}

void ClipPlayer::OnEnabled() {
    if (StartsByItself)
        Play();
}

void ClipPlayer::OnFrame() {
    if (!_isPlaying)
        return;
    const AnimationClip& clip = *_current;
    const float length = clip.Length();
    const float before = _time;
    const float after = before + float(Object().Owner().Time.FrameSeconds) * Speed;
    const bool isOver = Speed < 0 ? after <= 0 : after >= length;
    SetTime(std::clamp(after, 0.0f, length));

    // Each call may start another clip. No calls are made when playing backwards.
    for (const ClipCall& call : clip.Calls)
        if (_current == &clip && before <= call.At && (call.At < after || (isOver && Speed > 0)))
            Call(call.Operation);
    if (!isOver || _current != &clip || !_isPlaying || _time != std::clamp(after, 0.0f, length))
        return;
    if (Loops)
        return SetTime(Speed < 0 ? length : 0);
    _isPlaying = false;
    Finished.Raise();
}

void ClipPlayer::Call(const std::string& operation) {
    if (const auto found = Object().FindOperation(operation))
        Guard([&] { (*found)(); });
    else
        LogWarning(Object().Name + ": there is no operation " + operation);
}

}  // namespace bingo
