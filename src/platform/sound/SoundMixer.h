#pragma once
#include <cstdint>
#include <span>
#include <vector>

namespace bingo {

struct StereoFrame {
    std::int16_t Left = 0, Right = 0;
};

// A sound as it is to be heard from now on.
struct Voice {
    std::uint32_t Number = 0;  // identifies the sound
    std::span<const StereoFrame> Recording;
    float Level = 1;
    float Pitch = 1;
    bool IsLoop = false;
    double StartSeconds = 0;  // where in the recording it begins
};

// A mixer that adds up all sounds, block by block. Levels change gradually, since jumps would click. SDL's
// mixer can't change the pitch of a playing sound.
class SoundMixer {
  public:
    static constexpr int FramesPerSecond = 44100;

    // Mixes the next block. Voices that are new begin, and those that are missing fade out within the block.
    void Mix(std::span<const Voice> voices, std::span<StereoFrame> out);

  private:
    struct Sound {
        bingo::Voice Voice;
        float Level;
        double Position = 0;  // the next frame of the recording
        bool IsWanted = true;
    };
    void StartOrUpdate(const Voice& voice);
    void Add(Sound& sound, std::size_t frames);
    void AdjustGain();

    std::vector<Sound> _sounds;
    std::vector<float> _sums;  // left and right alternate
    float _gain = 1;           // falls below 1 when the sum would be too loud
};

}  // namespace bingo
