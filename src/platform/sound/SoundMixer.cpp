#include "platform/sound/SoundMixer.h"

#include <algorithm>
#include <cmath>

namespace bingo {
namespace {

constexpr float Loudest = 32767;
constexpr float Loud = 0.7F;

// Limits a sample: quiet ones stay as they are, loud ones are compressed instead of cut off.
std::int16_t Soften(float sample) {
    const float level = std::abs(sample) / Loudest;
    const float soft = level <= Loud ? level : Loud + (1 - Loud) * std::tanh((level - Loud) / (1 - Loud));
    return static_cast<std::int16_t>(std::lrint(std::copysign(soft * Loudest, sample)));
}

}  // namespace

void SoundMixer::Mix(std::span<const Voice> voices, std::span<StereoFrame> out) {
    for (Sound& sound : _sounds)
        sound.IsWanted = false;
    for (const Voice& voice : voices)
        StartOrUpdate(voice);

    _sums.assign(2 * out.size(), 0);
    for (Sound& sound : _sounds)
        Add(sound, out.size());
    std::erase_if(_sounds, [](const Sound& sound) { return !sound.IsWanted; });

    AdjustGain();
    for (std::size_t i = 0; i < out.size(); ++i)
        out[i] = {Soften(_sums[2 * i]), Soften(_sums[2 * i + 1])};
}

// Turns the mix down at once if it is too loud, and up again slowly. Soften alone would crackle.
void SoundMixer::AdjustGain() {
    constexpr float Recovery = 0.1F;      // share of the missing gain, per block
    constexpr std::size_t Samples = 128;  // how long turning down takes
    float peak = 1;
    for (const float sample : _sums)
        peak = std::max(peak, std::abs(sample));
    const float wanted = std::min(_gain + Recovery * (1 - _gain), Loud * Loudest / peak);
    const std::size_t rampLength = wanted < _gain ? std::min(Samples, _sums.size()) : _sums.size();
    const float step = (wanted - _gain) / static_cast<float>(rampLength);
    for (std::size_t i = 0; i < _sums.size(); ++i)
        _sums[i] *= i < rampLength ? _gain + step * static_cast<float>(i + 1) : wanted;
    _gain = wanted;
}

void SoundMixer::StartOrUpdate(const Voice& voice) {
    if (voice.Recording.empty())
        return;
    const auto known =
        std::ranges::find(_sounds, voice.Number, [](const Sound& sound) { return sound.Voice.Number; });
    if (known == _sounds.end()) {
        _sounds.push_back({voice, voice.Level, voice.StartSeconds * FramesPerSecond});
        return;
    }
    known->Voice = voice;
    known->IsWanted = true;
}

void SoundMixer::Add(Sound& sound, std::size_t frames) {
    const Voice& voice = sound.Voice;
    const auto size = static_cast<double>(voice.Recording.size());
    const float step = ((sound.IsWanted ? voice.Level : 0) - sound.Level) / static_cast<float>(frames);
    for (std::size_t i = 0; i < frames; ++i) {
        if (voice.IsLoop && sound.Position >= size)
            sound.Position = std::fmod(sound.Position, size);
        if (sound.Position >= size)
            return;
        const auto index = static_cast<std::size_t>(sound.Position);
        const StereoFrame now = voice.Recording[index];
        const bool isLast = index + 1 == voice.Recording.size();
        const StereoFrame next =
            isLast && !voice.IsLoop ? StereoFrame() : voice.Recording[isLast ? 0 : index + 1];
        const auto part = static_cast<float>(sound.Position - static_cast<double>(index));

        sound.Level += step;
        _sums[2 * i] += sound.Level * (now.Left + part * (next.Left - now.Left));
        _sums[2 * i + 1] += sound.Level * (now.Right + part * (next.Right - now.Right));
        sound.Position += voice.Pitch;
    }
}

}  // namespace bingo
