#pragma once
#include <atomic>
#include <condition_variable>
#include <map>
#include <memory>
#include <mutex>
#include <queue>
#include <string>
#include <thread>

#include "platform/sound/SoundMixer.h"
#include "platform/system/Resources.h"

namespace bingo {

// The output for all sounds.
class ISpeaker {
  public:
    virtual ~ISpeaker() = default;

    // Returns an empty recording while the file is being read, and always if it can't be.
    virtual std::span<const StereoFrame> FindRecording(const std::string& file) = 0;
    virtual void Play(std::span<const Voice> voices) = 0;  // replaces all that plays
};

// A sound file, made ready for the mixer.
class SoundFile {
  public:
    SoundFile(const std::string& file, std::string_view bytes);  // throws if the mixer can't play it
    std::span<const StereoFrame> Frames() const { return _frames; }

  private:
    std::vector<StereoFrame> _frames;
};

// The loudspeakers of the machine. Another thread connects to the sound server, also after that has
// restarted, and reads recordings when needed, so that no frame waits for either. If recordings take too much
// memory, the one unheard for the longest time is dropped.
class Speaker : public ISpeaker {
  public:
    // Throws if the zip can't be read. If the machine has no sound, logs why, and stays silent.
    explicit Speaker(const std::string& zipFile);

    std::span<const StereoFrame> FindRecording(const std::string& file) override;
    void Play(std::span<const Voice> voices) override;
    void SetPaused(const bool& isPaused) { _isPaused = isPaused; }  // fades out all sounds, and holds them

  private:
    void Work(const std::stop_token& stop);
    std::uint32_t OpenDevice(const char* driver);
    void ReadRecording(const std::stop_token& stop);
    void Fill(std::span<StereoFrame> out);
    void ForgetSurplus();

    struct Recording {
        std::shared_ptr<const SoundFile> File;  // null until it is read
        std::int64_t LastTurn = 0;              // value of _turn when it was last needed
    };

    // Protects the members down to _isHeard. Hold it only briefly, since the device waits for it too.
    std::mutex _mutex;
    std::map<std::string, Recording> _recordings;
    std::queue<std::string> _filesToRead;
    std::condition_variable_any _hasFilesToRead;
    std::vector<Voice> _voices;
    std::int64_t _turn = 0;  // rises with each Play that follows a Fill
    bool _isHeard = false;
    std::atomic<bool> _isPaused = false;

    std::vector<Voice> _heard;  // only for the device's thread, like the next two
    SoundMixer _mixer;
    bool _isSilent = false;

    const Pack _pack;  // only for the worker
    std::jthread _worker;
};

}  // namespace bingo
