#include "app/AudioManager.h"

#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/settings/BingoPreferences.h"
#include "foundation/text/StringTools.h"

namespace bingo {
namespace {

constexpr double SilentDecibels = -80;
constexpr const char* Categories[] = {AudioDefs::CATEGORY_SFX, AudioDefs::CATEGORY_MUSIC,
                                      AudioDefs::CATEGORY_VOICE};

const std::map<std::string, const char*> VoicePrefixes{
    {"en-US", AudioDefs::VOICE_EN_US},
    {"fr-CA", AudioDefs::VOICE_FR_CA},
    {"es-MX", AudioDefs::VOICE_ES_MX},
    {"pt-BR", AudioDefs::VOICE_EN_US},  // has no voice of its own
};

}  // namespace

void AudioManager::Init(const std::string& assetName) {
    constexpr double MusicFadeSeconds = 2;
    LoadSounds(assetName);
    for (const std::string category : Categories)
        _masterLevels[category] =
            _config.QueryAsJson("volume." + ToLower(category), _sounds.GetVolume(category));
    for (const std::string category : Categories)
        SetVolume(category, BingoAudioPreferences::GetVolume(category));
    _sounds.MusicFadeSeconds = MusicFadeSeconds;
    _sounds.Foreground = AudioDefs::CATEGORY_VOICE;
    _sounds.Background = AudioDefs::CATEGORY_MUSIC;
}

void AudioManager::LoadSounds(const std::string& assetName) {
    const auto list = _resourcePool.Load<TextAsset>(assetName);
    if (!list)
        return LogWarning("There is no list of sounds in " + assetName + ", so the game stays silent");
    Guard([&] {
        for (SoundItem& item : FromCsv<SoundItem>(list->Bytes, {.File = assetName}))
            _sounds.Add(std::move(item));
    });
    _resourcePool.Unload(assetName);
}

void AudioManager::SetVolume(const std::string& category, float volume) {
    const auto level = _masterLevels.find(category);
    const double master = level == _masterLevels.end() ? 0 : level->second;
    _sounds.SetVolume(category, (master - SilentDecibels) * volume + SilentDecibels);
}

void AudioManager::PlayMusic(const std::string& audioId) {
    if (_sounds.FindPlaying(audioId).empty())
        _sounds.PlayMusic(audioId);
}

void AudioManager::StopMusic(float fadeSeconds) {
    for (PlayingSound* const music : _sounds.FindPlayingIn(AudioDefs::CATEGORY_MUSIC))
        _sounds.Stop(*music, fadeSeconds);
}

// Queues the lines of the voice, and drops a line that would come too late.
void AudioManager::PlayVoice(const std::string& audioIdSuffix) {
    double secondsLeft = 0;
    for (const PlayingSound* const line : _sounds.FindPlayingIn(AudioDefs::CATEGORY_VOICE))
        secondsLeft = std::max(secondsLeft, line->SecondsLeft());
    constexpr double MaxWaitSeconds = 3;
    if (secondsLeft > MaxWaitSeconds)
        return;
    const auto prefix = VoicePrefixes.find(_locale);
    const std::string audioId = (prefix == VoicePrefixes.end() ? "" : prefix->second) + audioIdSuffix;
    if (PlayingSound* const line = _sounds.Play(audioId))
        line->DelaySeconds = secondsLeft;
}

void AudioManager::PlaySfx(const std::string& audioId, float pitch) {
    if (PlayingSound* const sound = _sounds.Play(audioId))
        sound->Pitch = pitch;
}

void AudioManager::SetSfxPitch(const std::string& audioId, float pitch) {
    const std::vector<PlayingSound*> playing = _sounds.FindPlaying(audioId);
    if (!playing.empty())
        playing.front()->Pitch = pitch;
}

void AudioManager::StopSfx(const std::string& audioId) {
    for (PlayingSound* const sound : _sounds.FindPlaying(audioId))
        _sounds.Stop(*sound);
}

float BingoAudioPreferences::GetVolume(const std::string& category) {
    return ClampVolume(BingoService::Preferences->Get<float>(GetVolumePreferenceKey(category), 1));
}

void BingoAudioPreferences::SetVolume(const std::string& category, float volume) {
    BingoService::Audio->SetVolume(category, ClampVolume(volume));
    BingoService::Preferences->Set(GetVolumePreferenceKey(category), ClampVolume(volume));
}

}  // namespace bingo
