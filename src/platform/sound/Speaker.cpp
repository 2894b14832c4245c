#include "platform/sound/Speaker.h"

#include <SDL_mixer.h>
#include <fmt/format.h>

#include <utility>

#include "foundation/Log.h"

namespace bingo {

SoundFile::SoundFile(const std::string& file, std::string_view bytes)
    : _chunk(Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1)) {
    if (!_chunk)
        throw std::runtime_error(fmt::format("{}: {}", file, Mix_GetError()));
}

SoundFile::~SoundFile() {
    Mix_FreeChunk(_chunk);
}

std::span<const StereoFrame> SoundFile::Frames() const {
    return {reinterpret_cast<const StereoFrame*>(_chunk->abuf), _chunk->alen / sizeof(StereoFrame)};
}

std::unique_ptr<Speaker> Speaker::Open(const std::string& zipFile) {
    constexpr int FramesAtOnce = 1024;
    constexpr int Channels = 2;
    if (Mix_OpenAudioDevice(SoundMixer::FramesPerSecond, AUDIO_S16SYS, Channels, FramesAtOnce, nullptr, 0) ==
        0)
        return std::unique_ptr<Speaker>(new Speaker(zipFile));
    LogWarning(fmt::format("The game stays silent: {}", Mix_GetError()));
    return nullptr;
}

Speaker::Speaker(const std::string& zipFile)
    : _pack(zipFile), _reader([this](const std::stop_token& stop) { ReadRecordings(stop); }) {
    const auto fill = [](void* self, Uint8* bytes, int size) {
        static_cast<Speaker*>(self)->Fill(
            {reinterpret_cast<StereoFrame*>(bytes), size / sizeof(StereoFrame)});
    };
    Mix_HookMusic(fill, this);
}

Speaker::~Speaker() {
    Mix_HookMusic(nullptr, nullptr);
    _reader.request_stop();
    _reader.join();
    _recordings.clear();
    Mix_CloseAudio();
}

std::span<const StereoFrame> Speaker::FindRecording(const std::string& file) {
    const std::lock_guard lock(_mutex);
    const auto [recording, isNew] = _recordings.try_emplace(file);
    if (isNew) {
        _filesToRead.push(file);
        _hasFilesToRead.notify_one();
    }
    recording->second.LastTurn = _turn;
    return recording->second.File ? recording->second.File->Frames() : std::span<const StereoFrame>();
}

void Speaker::Play(std::span<const Voice> voices) {
    {
        const std::lock_guard lock(_mutex);
        _voices.assign(voices.begin(), voices.end());
        _turn += std::exchange(_isHeard, false);
    }
    ForgetSurplus();
}

// The mixer reads a recording for a turn or two after its voice has gone.
void Speaker::ForgetSurplus() {
    constexpr std::size_t MostBytes = 14'000'000;
    constexpr int LeastTurnsUnheard = 20;
    // Goes after the lock: to free a file waits for the device, which may be waiting for the lock in Fill.
    std::shared_ptr<const SoundFile> surplus;
    const std::lock_guard lock(_mutex);
    std::size_t bytes = 0;
    auto oldest = _recordings.end();
    for (auto each = _recordings.begin(); each != _recordings.end(); ++each) {
        if (!each->second.File)
            continue;
        bytes += each->second.File->Frames().size_bytes();
        if (oldest == _recordings.end() || each->second.LastTurn < oldest->second.LastTurn)
            oldest = each;
    }
    if (bytes > MostBytes && oldest->second.LastTurn < _turn - LeastTurnsUnheard)
        surplus = _recordings.extract(oldest).mapped().File;
}

void Speaker::ReadRecordings(const std::stop_token& stop) {
    std::unique_lock lock(_mutex);
    while (_hasFilesToRead.wait(lock, stop, [this] { return !_filesToRead.empty(); })) {
        const std::string file = _filesToRead.front();
        _filesToRead.pop();
        lock.unlock();
        const auto recording = _pack.Load<SoundFile>(file);
        lock.lock();
        _recordings[file].File = recording;
    }
}

void Speaker::Fill(std::span<StereoFrame> out) {
    if (_isPaused)
        return;  // the device hands over silence
    {
        const std::lock_guard lock(_mutex);
        _heard = _voices;
        _isHeard = true;
    }
    _mixer.Mix(_heard, out);
}

}  // namespace bingo
