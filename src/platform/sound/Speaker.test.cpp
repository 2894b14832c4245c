#include "platform/sound/Speaker.h"

#include <SDL.h>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <stdlib.h>
#include <sys/stat.h>

#include <csignal>
#include <fstream>

#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/LittleEndian.h"
#include "foundation/saving/ThrowAwayFolder.h"

namespace bingo {
namespace {

constexpr SDL_AudioDeviceID Device = 2;  // SDL's number of the only one

// Not through the environment, which SDL may ignore once a speaker has reopened its device.
void UseDriver(const char* name) {
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, name, SDL_HINT_OVERRIDE);
}

// Waits until a recording is read, and returns it. Gives up after some time, and returns an empty one.
std::span<const StereoFrame> WaitFor(Speaker& speaker, const std::string& file) {
    for (int tries = 0; tries < 2000 && speaker.FindRecording(file).empty(); ++tries)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    return speaker.FindRecording(file);
}

}  // namespace

TEST(Speaker, LogsAMissingDevice) {
    UseDriver("no such driver");
    LogTest log;
    {
        const Speaker speaker(BuiltInPack());
    }
    EXPECT_THAT(log.Texts, testing::ElementsAre(testing::StartsWith("The game stays silent: ")));
}

TEST(Speaker, ReadsRecordingsInTheBackground) {
    UseDriver("dummy");
    Speaker speaker(BuiltInPack());

    const std::span<const StereoFrame> recording = WaitFor(speaker, "Sounds/aud_sfx_tapPlayButton");
    EXPECT_GT(recording.size(), SoundMixer::FramesPerSecond / 5u);
    speaker.Play({{{.Number = 1, .Recording = recording}}});
    EXPECT_TRUE(speaker.FindRecording("Sounds/none").empty());
}

// If reading needed the device's lock, the device would fall silent meanwhile.
TEST(Speaker, ReadsWhileTheDeviceIsLocked) {
    UseDriver("dummy");
    Speaker speaker(BuiltInPack());
    ASSERT_FALSE(WaitFor(speaker, "Sounds/aud_music_dynamic_0").empty());
    ASSERT_EQ(SDL_GetAudioDeviceStatus(Device), SDL_AUDIO_PLAYING);
    SDL_LockAudioDevice(Device);
    EXPECT_FALSE(WaitFor(speaker, "Sounds/aud_sfx_tapPlayButton").empty());
    SDL_UnlockAudioDevice(Device);
}

TEST(Speaker, PausesAndResumesWithoutClicks) {
    const ThrowAwayFolder folder;
    const std::filesystem::path file = folder / "heard";
    UseDriver("disk");
    ::setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    auto speaker = std::make_unique<Speaker>(BuiltInPack());
    const auto readLeft = [&] {
        const std::string bytes = ReadFile(file).value_or("");
        std::vector<std::int16_t> heard;
        for (std::size_t at = 0; at + sizeof(StereoFrame) <= bytes.size(); at += sizeof(StereoFrame)) {
            StereoFrame frame;
            std::memcpy(&frame, bytes.data() + at, sizeof frame);
            heard.push_back(frame.Left);
        }
        return heard;
    };
    const auto waitForSound = [&](bool isWanted) {
        for (bool isHeard = !isWanted; isHeard != isWanted;) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            const std::vector<std::int16_t> heard = readLeft();
            isHeard = heard.size() > 1000 && std::any_of(heard.end() - 1000, heard.end(), std::identity());
        }
    };
    std::vector<StereoFrame> tone(SoundMixer::FramesPerSecond / 100);
    for (std::size_t i = 0; i < tone.size(); ++i)
        tone[i].Left = std::int16_t(10000 * std::sin(2 * M_PI * double(i) / double(tone.size())));
    speaker->Play({{{.Number = 1, .Recording = tone, .IsLoop = true}}});
    waitForSound(true);
    speaker->SetPaused(true);
    waitForSound(false);
    speaker->SetPaused(false);
    waitForSound(true);
    speaker.reset();

    const std::vector<std::int16_t> heard = readLeft();
    for (std::size_t i = 1; i < heard.size(); ++i)
        ASSERT_LT(std::abs(heard[i] - heard[i - 1]), 300) << "it clicks at " << i;
}

// A pipe stands for the sound server: whoever opens it waits until the other end is open, too.
TEST(Speaker, GameNeverWaitsForTheSoundServer) {
    ::signal(SIGPIPE, SIG_IGN);  // when the server ends
    const ThrowAwayFolder folder;
    const std::filesystem::path server = folder / "server";
    ASSERT_EQ(::mkfifo(server.c_str(), 0600), 0);
    UseDriver("disk");
    ::setenv("SDL_DISKAUDIOFILE", server.c_str(), 1);
    Speaker speaker(BuiltInPack());
    speaker.Play({});
    {
        std::ifstream heard(server);
        EXPECT_NE(heard.get(), EOF);
        std::filesystem::remove(server);
    }
    while (!std::filesystem::exists(server))  // until the speaker has opened it again
        speaker.Play({});
}

TEST(SoundFile, OneChannelIsHeardOnBothSides) {
    const auto read = [](int channels) {
        constexpr int HeaderSize = 24;
        constexpr int SampleSize = 8;
        constexpr int Pcm16 = 3;
        std::string au = "dns.";  // little-endian
        for (const int number : {HeaderSize, SampleSize, Pcm16, SoundMixer::FramesPerSecond, channels})
            au += ToLittleEndian(number);
        for (const int sample : {1, 2, 3, -4})
            au += ToLittleEndian(std::int16_t(sample));
        const SoundFile sound("tap.au", au);
        std::string heard;
        for (const StereoFrame& frame : sound.Frames())
            heard += fmt::format("{}|{} ", frame.Left, frame.Right);
        return heard;
    };
    EXPECT_EQ(read(1), "1|1 2|2 3|3 -4|-4 ");
    EXPECT_EQ(read(2), "1|2 3|-4 ");
}

TEST(SoundFile, ErrorsNameTheFile) {
    for (const std::string_view bytes : {"", "no sound"})
        EXPECT_THAT([&] { SoundFile("tap.ogg", bytes); },
                    testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("tap.ogg")));
}

TEST(Speaker, DropsOldMusicButKeepsWhatPlays) {
    UseDriver("dummy");
    Speaker speaker(BuiltInPack());
    const auto play = [&](std::uint32_t music, int frames) {
        const std::string file = "Sounds/aud_music_dynamic_" + std::to_string(music);
        ASSERT_FALSE(WaitFor(speaker, file).empty());
        for (; frames > 0; --frames, std::this_thread::sleep_for(std::chrono::milliseconds(25))) {
            const std::span<const StereoFrame> recording = speaker.FindRecording(file);
            ASSERT_FALSE(recording.empty());
            speaker.Play({{{.Number = music, .Recording = recording}}});
        }
    };
    play(0, 3);
    // A slow device: it is often about to ask the speaker for something while the game drops a recording.
    const std::jthread device([&](const std::stop_token& stop) {
        for (; !stop.stop_requested(); std::this_thread::sleep_for(std::chrono::milliseconds(15))) {
            SDL_LockAudioDevice(Device);
            std::this_thread::sleep_for(std::chrono::milliseconds(15));
            speaker.FindRecording("Sounds/aud_sfx_tapPlayButton");
            SDL_UnlockAudioDevice(Device);
        }
    });
    bool isDropped = false;
    for (int round = 0; round < 60 && !isDropped; ++round) {  // a busy machine may need several
        play(1, 40);
        isDropped = speaker.FindRecording("Sounds/aud_music_dynamic_0").empty();
    }
    EXPECT_TRUE(isDropped);
    EXPECT_FALSE(WaitFor(speaker, "Sounds/aud_music_dynamic_0").empty()) << "it isn't read again";
    play(1, 3);
}

}  // namespace bingo
