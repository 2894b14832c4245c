#include "app/AudioManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <stdlib.h>

#include <regex>

#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/assets/AssetPaths.h"
#include "app/settings/BingoPreferences.h"
#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"

namespace bingo {

class AudioManagerTest : public testing::Test {
  protected:
    void Init() { Audio->Init(AssetPaths::AudioController); }
    void Wait(double seconds) {
        for (int i = 0; i <= seconds * Clock::StepsPerSecond; ++i) {
            Sounds.Update();
            Time.AdvanceStep();
        }
    }
    std::size_t CountPlaying(const std::string& id) { return Sounds.FindPlaying(id).size(); }

    Clock Time;
    SoundPlayer Sounds{Time};
    ManualConfigProvider Config;
    HostObjectResourcePool Pool;
    Registered<BingoPreferences> Preferences{BingoService::Preferences};
    Registered<AudioManager, IAudioManager> Audio{BingoService::Audio, Config, Pool, Sounds};
};

TEST_F(AudioManagerTest, CategoriesHaveConfiguredLevelsAndSwitches) {
    Config.Config["volume.sfx"] = "1";
    Config.Config["volume.music"] = "loud";
    Preferences->Set("volume.Voice", 0.3F);
    LogTest log;
    Init();
    EXPECT_EQ(Sounds.GetVolume("Sfx"), 1);
    EXPECT_EQ(Sounds.GetVolume("Music"), 0) << "its own level, since the configured one is malformed";
    EXPECT_EQ(Sounds.GetVolume("Voice"), -80);

    BingoAudioPreferences::SetVolume("Sfx", 0.49F);
    EXPECT_EQ(Sounds.GetVolume("Sfx"), -80);
    EXPECT_EQ(Preferences->Get<float>("volume.Sfx", 7), 0);
    EXPECT_EQ(BingoAudioPreferences::GetVolume("Sfx"), 0);
    BingoAudioPreferences::SetVolume("Sfx", 0.7F);
    EXPECT_EQ(Sounds.GetVolume("Sfx"), 1);
    EXPECT_EQ(BingoAudioPreferences::GetVolume("Sfx"), 1);
}

TEST_F(AudioManagerTest, MusicContinuesOrCrossFades) {
    Init();
    Audio->PlayMusic(AudioDefs::MUSIC_THEME);
    Wait(1);
    const PlayingSound* const theme = Sounds.FindPlaying(AudioDefs::MUSIC_THEME)[0];
    Audio->PlayMusic(AudioDefs::MUSIC_THEME);
    EXPECT_THAT(Sounds.FindPlayingIn("Music"), testing::ElementsAre(theme));

    Audio->PlayMusic("");
    Audio->PlayMusic("unknown");
    EXPECT_EQ(CountPlaying(AudioDefs::MUSIC_THEME), 1u);
    Audio->PlayMusic(AudioDefs::MUSIC_GAMEPLAY);
    EXPECT_EQ(CountPlaying(AudioDefs::MUSIC_THEME), 0u);
    EXPECT_EQ(CountPlaying(AudioDefs::MUSIC_GAMEPLAY), 1u);
    Audio->StopMusic(1);
    EXPECT_TRUE(Sounds.FindPlayingIn("Music").empty());
}

TEST_F(AudioManagerTest, VoiceFollowsTheLocale) {
    Init();
    const std::pair<const char*, const char*> cases[] = {{"en-US", "aud_vo_uk_f_b12"},
                                                         {"fr-CA", "aud_vo_fr_f_b12"},
                                                         {"es-MX", "aud_vo_sp_m_b12"},
                                                         {"pt-BR", "aud_vo_uk_f_b12"}};
    for (const auto& [locale, id] : cases) {
        const std::size_t before = CountPlaying(id);
        Audio->SetLocale(locale);
        Audio->PlayVoice("b12");
        EXPECT_EQ(CountPlaying(id), before + 1) << locale;
    }
    Audio->SetLocale("xx-XX");
    Audio->PlayVoice("b12");
    EXPECT_EQ(Sounds.FindPlayingIn("Voice").size(), 4u);
}

TEST_F(AudioManagerTest, QueuesVoiceLines) {
    Init();
    Audio->SetLocale("en-US");
    for (const char* const line : {"b12", "bingo", "bingo"})
        Audio->PlayVoice(line);
    const std::vector<PlayingSound*> lines = Sounds.FindPlayingIn("Voice");
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[0]->DelaySeconds, 0);
    EXPECT_EQ(lines[1]->DelaySeconds, lines[0]->Item->Seconds);
    EXPECT_EQ(lines[2]->DelaySeconds, lines[0]->Item->Seconds + lines[1]->Item->Seconds);
}

TEST_F(AudioManagerTest, SetsThePitchOfTheFirstPlayingSound) {
    Init();
    Audio->PlaySfx(AudioDefs::BINGO_HURRY, 1.5F);
    Audio->PlaySfx(AudioDefs::BINGO_HURRY);
    Audio->SetSfxPitch(AudioDefs::BINGO_HURRY, 0.5F);
    Audio->SetSfxPitch("unknown", 0.5F);
    const std::vector<PlayingSound*> playing = Sounds.FindPlaying(AudioDefs::BINGO_HURRY);
    ASSERT_EQ(playing.size(), 2u);
    EXPECT_EQ(playing[0]->Pitch, 0.5F);
    EXPECT_EQ(playing[1]->Pitch, 1);
    Audio->StopSfx(AudioDefs::BINGO_HURRY);
    EXPECT_EQ(CountPlaying(AudioDefs::BINGO_HURRY), 0u);
}

TEST_F(AudioManagerTest, MissingSoundListMeansSilence) {
    LogTest log;
    Audio->Init("Templates/Audio/Missing");
    EXPECT_THAT(log.Texts, testing::ElementsAre(testing::HasSubstr("Templates/Audio/Missing")));
    Audio->PlayMusic(AudioDefs::MUSIC_THEME);
    Audio->PlaySfx(AudioDefs::NEW_DAUB, 2);
    Wait(1);
}

// Checks the ids in code and content.
TEST_F(AudioManagerTest, EveryNamedSoundExists) {
    Init();
    const std::regex sound("\"((aud_sfx|aud_music|qv_stinger)_\\w+)\"");
    for (const char* const folder : {SOURCE_DIR "/src", SOURCE_DIR "/content"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (!entry.is_regular_file() || entry.path().string().ends_with(".test.cpp"))
                continue;
            const std::string text = ReadFile(entry.path()).value();
            for (std::sregex_iterator found(text.begin(), text.end(), sound), end; found != end; ++found) {
                const std::string id = (*found)[1];
                EXPECT_TRUE(Sounds.IsKnown(id) || id == AudioDefs::GAME_START_COUNTDOWN_PREFIX)
                    << entry.path() << " names " << id;
            }
        }
    for (const char* const count : {"1", "2", "3"})
        EXPECT_TRUE(Sounds.IsKnown(AudioDefs::GAME_START_COUNTDOWN_PREFIX + std::string(count)));
}

TEST_F(AudioManagerTest, RecordingsNeitherClipNorClick) {
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
    Speaker speaker(BuiltInPack());
    for (const SoundItem& item :
         FromCsv<SoundItem>(Pool.Load<TextAsset>(AssetPaths::AudioController)->Bytes)) {
        SCOPED_TRACE(item.Id);
        std::span<const StereoFrame> frames;
        while ((frames = speaker.FindRecording(item.File)).empty())
            std::this_thread::yield();
        EXPECT_NEAR(double(frames.size()) / SoundMixer::FramesPerSecond, item.Seconds, 0.001);

        int peak = 0, largestStep = 0;
        for (std::size_t i = 1; i < frames.size(); ++i) {
            peak = std::max(peak, std::abs(frames[i].Left));
            largestStep = std::max(largestStep, std::abs(frames[i].Left - frames[i - 1].Left));
        }
        EXPECT_LT(peak, 32000) << "it is cut off";
        EXPECT_GT(peak, 2000) << "it is too quiet";
        const int last = frames.back().Left;
        if (item.LoopMode == LoopMode::DoNotLoop)
            EXPECT_LT(std::abs(last), 100) << "it ends with a click";
        else
            EXPECT_LE(std::abs(frames.front().Left - last), largestStep) << "it clicks when it loops";
    }
}

}  // namespace bingo
