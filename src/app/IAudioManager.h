#pragma once
#include <string>

namespace bingo {

enum class LoopMode : int;

// All sounds of the game: `BingoService::Audio->PlaySfx(AudioDefs::NEW_DAUB)`. Unknown ids are silent.
class IAudioManager {
  public:
    virtual ~IAudioManager() = default;

    // Call it once, with the path of the list of sounds.
    virtual void Init(const std::string& assetName) = 0;
    virtual void SetLocale(const std::string& locale) = 0;                  // of the voices
    virtual void SetVolume(const std::string& category, float volume) = 0;  // from 0, silent, to 1

    virtual void PlayMusic(const std::string& audioId) = 0;  // continues if it is already playing
    virtual void StopMusic(float fadeSeconds) = 0;

    virtual void PlayVoice(const std::string& audioIdSuffix) = 0;
    virtual void PlaySfx(const std::string& audioId) = 0;
    virtual void PlaySfx(const std::string& audioId, float pitch) = 0;
    virtual void SetSfxPitch(const std::string& audioId, float pitch) = 0;  // of the first one playing
    virtual void SetSfxLoopMode(const std::string& audioId, LoopMode mode) = 0;
    virtual void StopSfx(const std::string& audioId) = 0;
};

// An audio manager that plays nothing, for tests and simulated matches.
class AudioManagerPassthrough : public IAudioManager {
  public:
    void Init(const std::string&) override {}
    void SetLocale(const std::string&) override {}
    void SetVolume(const std::string&, float) override {}
    void PlayMusic(const std::string&) override {}
    void StopMusic(float) override {}
    void PlayVoice(const std::string&) override {}
    void PlaySfx(const std::string&) override {}
    void PlaySfx(const std::string&, float) override {}
    void SetSfxPitch(const std::string&, float) override {}
    void SetSfxLoopMode(const std::string&, LoopMode) override {}
    void StopSfx(const std::string&) override {}
};

}  // namespace bingo
