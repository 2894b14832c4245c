#pragma once
#include <map>

#include "app/IAudioManager.h"
#include "app/assets/HostObjectResourcePool.h"
#include "app/settings/IConfigProvider.h"
#include "platform/sound/SoundPlayer.h"

namespace bingo {

// The game's audio. Categories play at their configured level unless the player switches them off, and voices
// follow the language.
class AudioManager : public IAudioManager {
  public:
    AudioManager(const IConfigProvider& config, HostObjectResourcePool& resourcePool, SoundPlayer& sounds)
        : _config(config), _resourcePool(resourcePool), _sounds(sounds) {}

    void Init(const std::string& assetName) override;
    void SetLocale(const std::string& locale) override { _locale = locale; }
    void SetVolume(const std::string& category, float volume) override;

    void PlayMusic(const std::string& audioId) override;
    void StopMusic(float fadeSeconds) override;

    void PlayVoice(const std::string& audioIdSuffix) override;
    void PlaySfx(const std::string& audioId) override { _sounds.Play(audioId); }
    void PlaySfx(const std::string& audioId, float pitch) override;
    void SetSfxPitch(const std::string& audioId, float pitch) override;
    void SetSfxLoopMode(const std::string& audioId, LoopMode mode) override {
        _sounds.SetLoopMode(audioId, mode);
    }
    void StopSfx(const std::string& audioId) override;

  private:
    void LoadSounds(const std::string& assetName);

    const IConfigProvider& _config;
    HostObjectResourcePool& _resourcePool;
    SoundPlayer& _sounds;
    std::string _locale;
    std::map<std::string, double> _masterLevels;  // by category, in decibels
};

// The categories that the player has switched on or off, saved in the preferences as 1 or 0.
struct BingoAudioPreferences {
    static float GetVolume(const std::string& category);  // 1 unless switched off
    static void SetVolume(const std::string& category, float volume);
    static std::string GetVolumePreferenceKey(const std::string& category) { return "volume." + category; }
    static float ClampVolume(float volume) { return volume < 0.5F ? 0 : 1; }
};

}  // namespace bingo
