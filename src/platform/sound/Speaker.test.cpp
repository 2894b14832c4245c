#include "platform/sound/Speaker.h"

#include <SDL_mixer.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <stdlib.h>

#include "foundation/LogTest.h"

namespace bingo {

TEST(Speaker, AMissingDeviceIsOnlyALineInTheLog) {
    ::setenv("SDL_AUDIODRIVER", "no such driver", 1);
    LogTest log;
    EXPECT_FALSE(Speaker::Open(BuiltInPack()));
    EXPECT_THAT(log.Texts, testing::ElementsAre(testing::StartsWith("The game stays silent: ")));
    ::unsetenv("SDL_AUDIODRIVER");
}

TEST(Speaker, ReadsRecordingsWhileOthersPlay) {
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
    const std::unique_ptr<Speaker> speaker = Speaker::Open(BuiltInPack());
    ::unsetenv("SDL_AUDIODRIVER");
    ASSERT_TRUE(speaker);

    std::span<const StereoFrame> recording;
    while ((recording = speaker->FindRecording("Sounds/aud_sfx_tapPlayButton")).empty())
        std::this_thread::yield();
    EXPECT_GT(recording.size(), SoundMixer::FramesPerSecond / 5u);
    speaker->Play({{{.Number = 1, .Recording = recording}}});
    EXPECT_TRUE(speaker->FindRecording("Sounds/none").empty());
}

// If the two shared a lock, the device would be silent for as long as a music is read.
TEST(Speaker, ReadsARecordingWithoutTheDevice) {
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
    const std::unique_ptr<Speaker> speaker = Speaker::Open(BuiltInPack());
    ::unsetenv("SDL_AUDIODRIVER");
    enum class Device { Free, Held, LetGo };
    std::atomic device = Device::Free;
    const auto hold = [](void* given, Uint8*, int) {
        auto& device = *static_cast<std::atomic<Device>*>(given);
        if (Device before = Device::Free; device.compare_exchange_strong(before, Device::Held))
            while (device == Device::Held)
                std::this_thread::yield();
    };
    Mix_SetPostMix(hold, &device);
    while (device == Device::Free)
        std::this_thread::yield();
    const auto isRead = [&] { return !speaker->FindRecording("Sounds/aud_sfx_tapPlayButton").empty(); };
    for (int tries = 0; tries < 2000 && !isRead(); ++tries)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_TRUE(isRead());
    device = Device::LetGo;
    Mix_SetPostMix(nullptr, nullptr);
}

TEST(Speaker, FadesIntoAPauseAndGoesOnWhereItWas) {
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
    const std::unique_ptr<Speaker> speaker = Speaker::Open(BuiltInPack());
    ::unsetenv("SDL_AUDIODRIVER");
    struct Device {
        std::mutex Mutex;
        std::vector<std::int16_t> Heard;  // on the left
    } device;
    const auto listen = [](void* given, Uint8* bytes, int size) {
        auto& device = *static_cast<Device*>(given);
        const std::span frames(reinterpret_cast<StereoFrame*>(bytes), size / sizeof(StereoFrame));
        const std::lock_guard lock(device.Mutex);
        for (const StereoFrame& frame : frames)
            device.Heard.push_back(frame.Left);
    };
    const auto waitForSound = [&](bool isWanted) {
        for (bool isHeard = !isWanted; isHeard != isWanted;) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            const std::lock_guard lock(device.Mutex);
            isHeard = device.Heard.size() > 1000 &&
                      std::any_of(device.Heard.end() - 1000, device.Heard.end(), std::identity());
        }
    };
    std::vector<StereoFrame> tone(SoundMixer::FramesPerSecond / 100);
    for (std::size_t i = 0; i < tone.size(); ++i)
        tone[i].Left = std::int16_t(10000 * std::cos(2 * M_PI * double(i) / double(tone.size())));
    speaker->Play({{{.Number = 1, .Recording = tone, .IsLoop = true}}});
    Mix_SetPostMix(listen, &device);
    waitForSound(true);
    speaker->SetPaused(true);
    waitForSound(false);
    speaker->SetPaused(false);
    waitForSound(true);
    Mix_SetPostMix(nullptr, nullptr);

    // The first piece may be in full swing, since nobody listened before.
    for (std::size_t i = 1; i < device.Heard.size(); ++i)
        ASSERT_LT(std::abs(device.Heard[i] - device.Heard[i - 1]), 300) << "it clicks at " << i;
}

TEST(SoundFile, TellsWhichFileIsNoSound) {
    for (const std::string_view bytes : {"", "no sound"})
        EXPECT_THAT([&] { SoundFile("tap.ogg", bytes); },
                    testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("tap.ogg")));
}

TEST(Speaker, ForgetsTheMusicThatIsOverAndKeepsWhatPlays) {
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
    const std::unique_ptr<Speaker> speaker = Speaker::Open(BuiltInPack());
    ::unsetenv("SDL_AUDIODRIVER");
    // A slow device, which is about to ask the speaker for something whenever the game forgets a recording.
    const auto linger = [](void* asked, Uint8*, int) {
        std::this_thread::sleep_for(std::chrono::milliseconds(15));
        static_cast<Speaker*>(asked)->FindRecording("Sounds/aud_sfx_tapPlayButton");
    };
    Mix_SetPostMix(linger, speaker.get());
    const auto play = [&](std::uint32_t music, int frames) {
        const std::string file = "Sounds/aud_music_dynamic_" + std::to_string(music);
        while (speaker->FindRecording(file).empty())
            std::this_thread::yield();
        for (; frames > 0; --frames, std::this_thread::sleep_for(std::chrono::milliseconds(25))) {
            const std::span<const StereoFrame> recording = speaker->FindRecording(file);
            ASSERT_FALSE(recording.empty());
            speaker->Play({{{.Number = music, .Recording = recording}}});
        }
    };
    play(0, 3);
    do  // as long as a busy machine needs
        play(1, 40);
    while (!speaker->FindRecording("Sounds/aud_music_dynamic_0").empty());
    Mix_SetPostMix(nullptr, nullptr);
}

}  // namespace bingo
