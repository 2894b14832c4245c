#include "platform/sound/SoundPlayer.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace bingo {
namespace {

constexpr double SilentDecibels = -80;

bool IsLoop(const PlayingSound& sound) {
    return sound.Item->LoopMode != LoopMode::DoNotLoop;
}

}  // namespace

FIELDS(SoundItem, Id, Category, File, LoopMode, Seconds, Gain)

bool PlayingSound::HasEnded() const {
    return _fadeSpeed < 0 || (!IsLoop(*this) && StartSeconds + _played >= Item->Seconds);
}

double PlayingSound::SecondsLeft() const {
    return DelaySeconds + std::max(0.0, Item->Seconds - StartSeconds - _played) / Pitch;
}

void SoundPlayer::SetLoopMode(std::string_view id, LoopMode mode) {
    if (const auto item = _items.find(id); item != _items.end())
        item->second.LoopMode = mode;
}

double SoundPlayer::GetVolume(std::string_view category) const {
    const auto volume = _volumes.find(category);
    return volume == _volumes.end() ? 0 : volume->second;
}

bool SoundPlayer::IsSilent(std::string_view category) const {
    return GetVolume(category) <= SilentDecibels;
}

PlayingSound* SoundPlayer::Play(std::string_view id) {
    const auto item = _items.find(id);
    if (item == _items.end()) {
        UnknownIds.emplace(id);
        return nullptr;
    }
    PlayingSound& sound = _playing.emplace_back();
    sound.Item = &item->second;
    sound._number = ++_count;
    return &sound;
}

PlayingSound* SoundPlayer::PlayMusic(std::string_view id) {
    PlayingSound* const music = Play(id);
    if (!music)
        return nullptr;
    for (PlayingSound* const other : FindPlayingIn(music->Item->Category)) {
        if (other == music)
            continue;
        Stop(*other, MusicFadeSeconds);
        if (MusicFadeSeconds > 0) {
            music->_fade = 0;
            music->_fadeSpeed = 1 / MusicFadeSeconds;
        }
    }
    return music;
}

std::vector<PlayingSound*> SoundPlayer::FindPlaying(std::string_view id) {
    std::vector<PlayingSound*> found;
    for (PlayingSound& sound : _playing)
        if (sound.Item->Id == id && !sound.HasEnded())
            found.push_back(&sound);
    return found;
}

std::vector<PlayingSound*> SoundPlayer::FindPlayingIn(std::string_view category) {
    std::vector<PlayingSound*> found;
    for (PlayingSound& sound : _playing)
        if (sound.Item->Category == category && !sound.HasEnded())
            found.push_back(&sound);
    return found;
}

void SoundPlayer::Stop(PlayingSound& sound, double fadeSeconds, double waitSeconds) {
    sound._fadeSpeed = -1 / std::max(fadeSeconds, 0.001);
    sound._wait = waitSeconds;
    if (!sound._hasBegun && waitSeconds <= 0)
        sound._fade = 0;
}

void SoundPlayer::Update() {
    for (PlayingSound& sound : _playing)
        Advance(sound);
    DuckBackground();

    // The speaker lags a little behind the clock, so a sound that has ended here may still be heard.
    constexpr double Behind = 0.3;
    std::erase_if(_playing, [](const PlayingSound& sound) {
        const bool hasFaded = sound._fadeSpeed < 0 && sound._fade <= 0;
        return hasFaded || (!IsLoop(sound) &&
                            sound.StartSeconds + sound._played >= sound.Item->Seconds + Behind * sound.Pitch);
    });
    if (!_speaker)
        return;

    _voices.clear();
    for (const PlayingSound& sound : _playing)
        if (sound._hasBegun)
            _voices.push_back(ToVoice(sound));
    _speaker->Play(_voices);
}

void SoundPlayer::Advance(PlayingSound& sound) {
    const double now = _clock.RealTime();
    const double passed = std::max(0.0, now - std::exchange(sound._time, now));
    const double seconds = std::max(0.0, passed - sound.DelaySeconds);
    sound.DelaySeconds = std::max(0.0, sound.DelaySeconds - passed);
    if (!sound._hasBegun && sound.DelaySeconds == 0) {
        HushEarlierPlays(sound);
        sound._hasBegun = true;
    }

    constexpr float MinPitch = 0.05F;  // otherwise a sound might never end
    sound.Pitch = std::max(sound.Pitch, MinPitch);
    sound._played += seconds * sound.Pitch;
    if (IsLoop(sound) && sound.Item->Seconds > 0)
        sound._played = std::fmod(sound._played, sound.Item->Seconds);

    const double fading = std::max(0.0, seconds - sound._wait);
    sound._wait = std::max(0.0, sound._wait - seconds);
    sound._fade = std::clamp(sound._fade + fading * sound._fadeSpeed, 0.0, 1.0);
}

// Lowers the earlier plays of an item: seven daubs at once would be seven times as loud as one.
void SoundPlayer::HushEarlierPlays(const PlayingSound& sound) {
    constexpr float Hush = 0.35F;
    for (PlayingSound& other : _playing)
        if (other._hasBegun && other.Item == sound.Item && !IsLoop(other))
            other._hush *= Hush;
}

// Turns the background down at once, so that the first spoken word is understood, and up again slowly.
void SoundPlayer::DuckBackground() {
    constexpr double SecondsDown = 0.1;
    constexpr double SecondsUp = 0.6;
    const double now = _clock.RealTime();
    const double passed = now - std::exchange(_time, now);
    const bool isHeard = !IsSilent(Foreground) && std::ranges::any_of(_playing, [&](const auto& sound) {
        return sound._hasBegun && !sound.HasEnded() && sound.Item->Category == Foreground;
    });
    _ducking = std::clamp(_ducking + passed / (isHeard ? SecondsDown : -SecondsUp), 0.0, 1.0);
}

Voice SoundPlayer::ToVoice(const PlayingSound& sound) const {
    constexpr double DuckedDecibels = -8;
    const std::string& category = sound.Item->Category;
    const double decibels =
        GetVolume(category) + sound.Item->Gain + (category == Background ? _ducking * DuckedDecibels : 0);
    const double volume = IsSilent(category) ? 0 : std::pow(10, decibels / 20);
    const double fade = std::sin(sound._fade * std::numbers::pi / 2);  // keeps a cross-fade equally loud
    return {.Number = sound._number,
            .Recording = _speaker->FindRecording(sound.Item->File),
            .Level = static_cast<float>(sound.Volume * volume * fade) * sound._hush,
            .Pitch = sound.Pitch,
            .IsLoop = IsLoop(sound),
            .StartSeconds = std::max(sound.StartSeconds, 0.0)};
}

}  // namespace bingo
