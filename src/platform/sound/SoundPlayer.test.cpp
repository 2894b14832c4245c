#include "platform/sound/SoundPlayer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <numeric>

namespace bingo {

using testing::AllOf;
using testing::ElementsAre;
using testing::Field;
using testing::FloatNear;
using testing::IsEmpty;

// A speaker that keeps its last voices. Each recording has as many frames as its file's name has letters.
class SpeakerTest : public ISpeaker {
  public:
    std::span<const StereoFrame> FindRecording(const std::string& file) override {
        return {Silence, file.size()};
    }
    void Play(std::span<const Voice> voices) override { Voices.assign(voices.begin(), voices.end()); }
    std::vector<Voice> Voices;

  private:
    StereoFrame Silence[100];
};

class SoundPlayerTest : public testing::Test {
  protected:
    SoundPlayerTest() {
        Sounds.Add({.Id = "bell", .Category = "Sfx", .Seconds = 1});
        Sounds.Add({.Id = "theme", .Category = "Music", .LoopMode = LoopMode::LoopSubitem, .Seconds = 10});
        Sounds.Add({.Id = "match", .Category = "Music", .LoopMode = LoopMode::LoopSubitem, .Seconds = 10});
    }
    void Wait(double seconds) {
        for (int i = 0; i <= seconds * Clock::StepsPerSecond; ++i) {
            Sounds.Update();
            Time.AdvanceStep();
        }
    }
    bool IsPlaying(std::string_view id) { return !Sounds.FindPlaying(id).empty(); }
    std::vector<float> Levels() const {
        std::vector<float> levels;
        for (const Voice& voice : Speaker.Voices)
            levels.push_back(voice.Level);
        return levels;
    }

    Clock Time;
    SpeakerTest Speaker;
    SoundPlayer Sounds{Time, &Speaker};
};

TEST_F(SoundPlayerTest, PlaysToTheEnd) {
    EXPECT_FALSE(Sounds.Play("unknown"));
    Sounds.Play("bell");
    Wait(0.9);
    EXPECT_TRUE(IsPlaying("bell"));
    Wait(0.2);
    EXPECT_FALSE(IsPlaying("bell"));
    EXPECT_EQ(Speaker.Voices.size(), 1u) << "the speaker is behind the clock";
    Wait(0.4);
    EXPECT_THAT(Speaker.Voices, IsEmpty());
}

TEST_F(SoundPlayerTest, HigherPitchEndsSooner) {
    Sounds.Play("bell")->Pitch = 2;
    Wait(0.4);
    EXPECT_TRUE(IsPlaying("bell"));
    Wait(0.2);
    EXPECT_FALSE(IsPlaying("bell"));
}

TEST_F(SoundPlayerTest, WaitsForItsDelay) {
    Sounds.Play("bell")->DelaySeconds = 1;
    Wait(0.9);
    EXPECT_THAT(Speaker.Voices, IsEmpty());
    Wait(0.9);
    EXPECT_EQ(Speaker.Voices.size(), 1u);
    EXPECT_TRUE(IsPlaying("bell"));
}

TEST_F(SoundPlayerTest, SoundsStoppedBeforeTheyBeginStaySilent) {
    Sounds.Play("bell")->DelaySeconds = 1;
    Sounds.Stop(*Sounds.FindPlaying("bell")[0]);
    for (int i = 0; i < 40; ++i) {
        Wait(0);
        EXPECT_THAT(Speaker.Voices, IsEmpty());
    }
}

TEST_F(SoundPlayerTest, LoopsUntilStopped) {
    Sounds.SetLoopMode("bell", LoopMode::LoopSequence);
    Sounds.Play("bell");
    Wait(20);
    ASSERT_TRUE(IsPlaying("bell"));
    Sounds.Stop(*Sounds.FindPlaying("bell")[0], 1);
    EXPECT_FALSE(IsPlaying("bell"));
    Wait(0.5);
    EXPECT_THAT(Levels(), ElementsAre(FloatNear(0.7, 0.05)));
    Wait(0.6);
    EXPECT_THAT(Speaker.Voices, IsEmpty());
}

TEST_F(SoundPlayerTest, MusicFadesIntoTheNext) {
    Sounds.MusicFadeSeconds = 2;
    Sounds.PlayMusic("theme");
    Wait(0);
    EXPECT_THAT(Levels(), ElementsAre(1)) << "the first track starts at full volume";

    Sounds.PlayMusic("match");
    Wait(1);
    EXPECT_THAT(Levels(), ElementsAre(FloatNear(0.7, 0.05), FloatNear(0.7, 0.05)));
    EXPECT_FALSE(IsPlaying("theme"));

    Sounds.PlayMusic("theme");  // played again while it still fades out
    EXPECT_TRUE(IsPlaying("theme"));
    Sounds.PlayMusic("theme");  // or while it plays
    Wait(2.1);
    EXPECT_THAT(Levels(), ElementsAre(1));
}

TEST_F(SoundPlayerTest, CategoriesHaveTheirVolumes) {
    Sounds.SetVolume("Sfx", -6);
    Sounds.Play("bell")->Volume = 0.5;
    Sounds.PlayMusic("theme");
    Wait(0);
    EXPECT_THAT(Levels(), ElementsAre(FloatNear(0.25, 0.01), 1));
    Sounds.SetVolume("Sfx", -80);
    Wait(0);
    EXPECT_THAT(Levels(), ElementsAre(0, 1));
}

TEST_F(SoundPlayerTest, RepeatsAreHardlyLouderThanOne) {
    for (int i = 0; i < 7; ++i)
        Sounds.Play("bell");
    Wait(0);
    const std::vector<float> levels = Levels();
    EXPECT_EQ(levels.back(), 1);
    EXPECT_LT(std::accumulate(levels.begin(), levels.end(), 0.0F), 1.6F);
}

TEST_F(SoundPlayerTest, HushesOnlySoundsThatOverlap) {
    Sounds.Play("bell");
    Wait(0.5);
    Sounds.Play("bell")->DelaySeconds = Sounds.FindPlaying("bell")[0]->SecondsLeft();
    Wait(0.2);
    EXPECT_THAT(Levels(), ElementsAre(1));
    Wait(0.7);
    EXPECT_EQ(Levels().back(), 1);
}

TEST_F(SoundPlayerTest, MusicIsQuieterDuringSpeech) {
    Sounds.Add({.Id = "hello", .Category = "Voice", .Seconds = 1, .Gain = -6});
    Sounds.Foreground = "Voice";
    Sounds.Background = "Music";
    Sounds.Play("theme");
    Sounds.Play("hello");
    Wait(0.5);
    EXPECT_THAT(Levels(), ElementsAre(FloatNear(0.4, 0.01), FloatNear(0.5, 0.01)));
    Wait(1.2);
    EXPECT_THAT(Levels(), ElementsAre(1));

    Sounds.SetVolume("Voice", -80);
    Sounds.Play("hello");
    Wait(0.5);
    EXPECT_THAT(Levels(), ElementsAre(1, 0)) << "a muted voice changes nothing";
}

TEST_F(SoundPlayerTest, StartsMidwayAndFadesAfterADelay) {
    PlayingSound& bell = *Sounds.Play("bell");
    bell.StartSeconds = 0.75;
    EXPECT_EQ(bell.SecondsLeft(), 0.25);
    Sounds.Update();
    EXPECT_THAT(Speaker.Voices, ElementsAre(Field(&Voice::StartSeconds, 0.75)));
    Wait(0.3);
    EXPECT_FALSE(IsPlaying("bell"));

    Sounds.Stop(*Sounds.Play("theme"), 0.5, 1);
    Wait(0.9);
    EXPECT_THAT(Levels(), ElementsAre(1));
    Wait(0.7);
    EXPECT_THAT(Levels(), IsEmpty());
}

}  // namespace bingo
