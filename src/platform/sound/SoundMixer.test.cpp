#include "platform/sound/SoundMixer.h"

#include <gtest/gtest.h>

#include <cmath>

namespace bingo {

// Mixes a tone of exactly 100 waves, which loops without a click.
class SoundMixerTest : public testing::Test {
  protected:
    SoundMixerTest() {
        for (std::size_t i = 0; i < Tone.size(); ++i)
            Tone[i].Left = Tone[i].Right =
                static_cast<std::int16_t>(std::lround(10000 * std::sin(i * 2 * M_PI / 100)));
    }
    // Mixes the next block, as a speaker would, and appends it to Heard.
    std::vector<StereoFrame> Mix(const std::vector<Voice>& voices, std::size_t frames = 1000) {
        std::vector<StereoFrame> out(frames);
        Mixer.Mix(voices, out);
        Heard.insert(Heard.end(), out.begin(), out.end());
        return out;
    }
    int LargestStep() const {
        int largest = 0;
        for (std::size_t i = 1; i < Heard.size(); ++i)
            largest = std::max(largest, std::abs(Heard[i].Left - Heard[i - 1].Left));
        return largest;
    }
    static int CountWaves(const std::vector<StereoFrame>& frames) {
        int waves = 0;
        for (std::size_t i = 1; i < frames.size(); ++i)
            waves += frames[i - 1].Left < 0 && frames[i].Left >= 0;
        return waves;
    }

    static constexpr int StepOfTone = 629;  // its neighbouring frames differ by less
    std::vector<StereoFrame> Tone{10000};
    SoundMixer Mixer;
    std::vector<StereoFrame> Heard;
};

TEST_F(SoundMixerTest, NothingClicks) {
    Voice loop{.Number = 1, .Recording = Tone, .IsLoop = true};
    for (int i = 0; i < 25; ++i)
        Mix({loop}, 1025);
    loop.Level = 0.2F;
    Mix({loop}, 1025);
    loop.Level = 1;
    Mix({loop}, 1025);
    Mix({}, 1025);  // ends while it is loud
    EXPECT_EQ(Heard.back().Left, 0);
    EXPECT_EQ(Mix({})[0].Left, 0);
    EXPECT_LE(LargestStep(), StepOfTone + 20);
}

TEST_F(SoundMixerTest, PitchChangesWhileItPlays) {
    Voice voice{.Number = 1, .Recording = Tone};
    EXPECT_NEAR(CountWaves(Mix({voice})), 10, 1);
    voice.Pitch = 2;
    EXPECT_NEAR(CountWaves(Mix({voice})), 20, 1);
    voice.Pitch = 0.2F;
    EXPECT_NEAR(CountWaves(Mix({voice})), 2, 1);
}

TEST_F(SoundMixerTest, PlaysLateRecordingsFromTheStart) {
    Mix({{.Number = 1}});
    EXPECT_EQ(Mix({{.Number = 1, .Recording = Tone}})[1].Left, Tone[1].Left);
    Mix({{.Number = 1, .Recording = Tone}}, 9000);
    EXPECT_EQ(CountWaves(Mix({{.Number = 1, .Recording = Tone}})), 0) << "it began again";
}

TEST_F(SoundMixerTest, BeginsAtTheGivenPlaceOnBothSides) {
    for (std::size_t i = 0; i < Tone.size(); ++i)
        Tone[i] = {std::int16_t(i), std::int16_t(-i)};
    const std::vector<StereoFrame> heard = Mix({{.Number = 1, .Recording = Tone, .StartSeconds = 0.1}});
    EXPECT_EQ(heard[0].Left, 4410);
    EXPECT_EQ(heard[0].Right, -4410);
}

TEST_F(SoundMixerTest, ManyVoicesDoNotClip) {
    std::vector<Voice> voices;
    for (std::uint32_t i = 0; i < 8; ++i)
        voices.push_back({.Number = i, .Recording = Tone});
    int atTheTop = 0;
    for (const StereoFrame& frame : Mix(voices))
        atTheTop += frame.Left == 32767;
    EXPECT_LT(atTheTop, 400) << "of 1000";
    EXPECT_GT(Heard[10].Left, 25000);
}

TEST_F(SoundMixerTest, TurnsDownLoudMixesWithoutDistortion) {
    std::vector<Voice> voices;
    for (std::uint32_t i = 0; i < 8; ++i)
        voices.push_back({.Number = i, .Recording = Tone});
    Mix(voices);
    const std::vector<StereoFrame> heard = Mix(voices);
    const double peak = heard[25].Left;
    for (int i = 0; i < 100; ++i)
        EXPECT_NEAR(heard[i].Left, peak * std::sin(i * 2 * M_PI / 100), 0.02 * peak) << i;

    const std::vector<Voice> one = {{.Number = 9, .Recording = Tone, .IsLoop = true}};
    for (int block = 0; block < 80; ++block)
        Mix(one);
    EXPECT_NEAR(Mix(one)[25].Left, 10000, 100) << "later sounds are as loud as before";
}

}  // namespace bingo
