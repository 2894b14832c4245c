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

// Where sounds are heard.
class ISpeaker {
  public:
    virtual ~ISpeaker() = default;

    // None as long as it is being read, and for ever when it can't be.
    virtual std::span<const StereoFrame> FindRecording(const std::string& file) = 0;
    virtual void Play(std::span<const Voice> voices) = 0;  // these alone, from now on
};

// A sound file, made ready for the mixer.
class SoundFile {
  public:
    SoundFile(const std::string& file, std::string_view bytes);  // throws when it is none
    std::span<const StereoFrame> Frames() const { return _frames; }

  private:
    std::vector<StereoFrame> _frames;
};

// The loudspeakers of the machine. Recordings are read from the zip on a thread of their own, when they are
// first asked for, so that no frame waits for them. Of too many, those not heard for the longest time go.
class Speaker : public ISpeaker {
  public:
    // None, and a line in the log, when the machine has no sound.
    static std::unique_ptr<Speaker> Open(const std::string& zipFile);
    ~Speaker() override;

    std::span<const StereoFrame> FindRecording(const std::string& file) override;
    void Play(std::span<const Voice> voices) override;
    void SetPaused(const bool& isPaused) { _isPaused = isPaused; }  // all that sounds fades, and waits

  private:
    explicit Speaker(const std::string& zipFile);
    void ReadRecordings(const std::stop_token& stop);
    void Fill(std::span<StereoFrame> out);
    void ForgetSurplus();

    struct Recording {
        std::shared_ptr<const SoundFile> File;  // none until it is read
        std::int64_t LastTurn = 0;              // in which it was asked for
    };

    std::mutex _mutex;  // held for moments only, of what the threads share:
    std::map<std::string, Recording> _recordings;
    std::queue<std::string> _filesToRead;
    std::condition_variable_any _hasFilesToRead;
    std::vector<Voice> _voices;
    std::int64_t _turn = 0;  // in each, the game has played and the device has heard it
    bool _isHeard = false;
    std::atomic<bool> _isPaused = false;

    std::vector<Voice> _heard;  // these three belong to the thread of the device
    SoundMixer _mixer;
    bool _isSilent = false;

    const Pack _pack;  // belongs to the thread that reads
    std::jthread _reader;
};

}  // namespace bingo
