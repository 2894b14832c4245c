#include "platform/sound/Speaker.h"

#include <SDL.h>
#include <fmt/format.h>
#include <sndfile.h>

#include <algorithm>
#include <utility>

#include "foundation/Log.h"

namespace bingo {
namespace {

SF_VIRTUAL_IO ReadingFromSdl() {
    using Stream = SDL_RWops*;
    return {
        .get_filelen = [](void* stream) { return SDL_RWsize(Stream(stream)); },
        .seek = [](sf_count_t by, int from, void* stream) { return SDL_RWseek(Stream(stream), by, from); },
        .read = [](void* to, sf_count_t size,
                   void* stream) { return sf_count_t(SDL_RWread(Stream(stream), to, 1, size)); },
        .tell = [](void* stream) { return SDL_RWtell(Stream(stream)); }};
}

}  // namespace

SoundFile::SoundFile(const std::string& file, std::string_view bytes) {
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> stream(
        SDL_RWFromConstMem(bytes.data(), int(bytes.size())), SDL_RWclose);
    SF_VIRTUAL_IO reading = ReadingFromSdl();
    SF_INFO format{};
    const std::unique_ptr<SNDFILE, decltype(&sf_close)> sound(
        stream ? sf_open_virtual(&reading, SFM_READ, &format, stream.get()) : nullptr, sf_close);
    constexpr sf_count_t MaxFrames = 600 * SoundMixer::FramesPerSecond;  // a file can claim any length
    if (!sound || format.channels > 2 || format.samplerate != SoundMixer::FramesPerSecond ||
        format.frames > MaxFrames)
        throw std::runtime_error(
            fmt::format("{} is damaged, or isn't a sound of one or two channels at {} Hz", file,
                        SoundMixer::FramesPerSecond));
    _frames.resize(format.frames);
    auto* const samples = reinterpret_cast<short*>(_frames.data());
    _frames.resize(sf_readf_short(sound.get(), samples, format.frames));
    if (format.channels == 1)
        // Fill backwards, since samples and frames share their memory.
        for (std::size_t i = _frames.size(); i-- > 0;)
            _frames[i] = {samples[i], samples[i]};
}

Speaker::Speaker(const std::string& zipFile)
    : _pack(zipFile), _worker([this](const std::stop_token& stop) {
          Work(stop);
          SDL_AudioQuit();   // waits for the device, which uses our members
          SDL_TLSCleanup();  // forgets this thread's errors
      }) {}

// Opens the device, and reads recordings for it. Reopens it if the sound server has restarted. A server that
// doesn't answer can hold this up for minutes.
void Speaker::Work(const std::stop_token& stop) {
    std::uint32_t device = OpenDevice(nullptr);
    if (!device)
        return LogWarning(fmt::format("The game stays silent: {}", SDL_GetError()));
    // Another driver might take the device from a sound server that is just starting.
    const std::string driver = SDL_GetCurrentAudioDriver();
    int deviceCount = SDL_GetNumAudioDevices(0);  // some drivers list none, but play
    while (!stop.stop_requested()) {
        ReadRecording(stop);
        // An SDL 2 that is a layer above SDL 3 plays on into nothing, but lists no devices any more.
        const bool isLost = SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_STOPPED ||
                            (deviceCount > 0 && SDL_GetNumAudioDevices(0) == 0);
        if (isLost) {
            device = OpenDevice(driver.c_str());
            deviceCount = SDL_GetNumAudioDevices(0);
        }
    }
}

// Returns SDL's number of the device, or 0. Closes a lost one first. Without a driver, SDL chooses.
std::uint32_t Speaker::OpenDevice(const char* driver) {
    SDL_AudioQuit();
    if (SDL_AudioInit(driver) != 0)
        return 0;
    SDL_AudioSpec wanted{};
    wanted.freq = SoundMixer::FramesPerSecond;
    wanted.format = AUDIO_S16SYS;
    wanted.channels = 2;
    wanted.samples = 1024;  // frames per callback
    wanted.userdata = this;
    wanted.callback = [](void* self, Uint8* bytes, int size) {
        static_cast<Speaker*>(self)->Fill(
            {reinterpret_cast<StereoFrame*>(bytes), size / sizeof(StereoFrame)});
    };
    const SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device)
        SDL_PauseAudioDevice(device, 0);
    return device;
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

// Drops the longest unheard recording if all together take too much memory. Waits some turns first, since the
// mixer still reads a recording for a turn or two after its voice has ended.
void Speaker::ForgetSurplus() {
    constexpr std::size_t MaxBytes = 18'000'000;
    constexpr int MinTurnsUnheard = 20;
    std::shared_ptr<const SoundFile> surplus;  // freed after the lock, for which the device may be waiting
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
    if (bytes > MaxBytes && oldest->second.LastTurn < _turn - MinTurnsUnheard)
        surplus = _recordings.extract(oldest).mapped().File;
}

// Reads the next file if one is needed within a second.
void Speaker::ReadRecording(const std::stop_token& stop) {
    std::unique_lock lock(_mutex);
    if (!_hasFilesToRead.wait_for(lock, stop, std::chrono::seconds(1),
                                  [this] { return !_filesToRead.empty(); }))
        return;
    const std::string file = _filesToRead.front();
    _filesToRead.pop();
    lock.unlock();
    const auto recording = _pack.Load<SoundFile>(file);
    lock.lock();
    _recordings[file].File = recording;
}

void Speaker::Fill(std::span<StereoFrame> out) {
    const bool isPaused = _isPaused;
    if (std::exchange(_isSilent, isPaused) && isPaused) {
        std::ranges::fill(out, StereoFrame());
        return;
    }
    {
        const std::lock_guard lock(_mutex);
        _heard = _voices;
        _isHeard = true;
    }
    if (isPaused)  // an abrupt stop would click
        for (Voice& voice : _heard)
            voice.Level = 0;
    _mixer.Mix(_heard, out);
}

}  // namespace bingo
