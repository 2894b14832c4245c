#pragma once
#include <cstdint>
#include <span>
#include <vector>

namespace bingo {

struct StereoFrame {
    std::int16_t Left = 0, Right = 0;
};

// A sound as it should be heard from now on.
struct Voice {
    std::uint32_t Number = 0;  // tells it from all others
    std::span<const StereoFrame> Recording;
    float Level = 1;
    float Pitch = 1;
    bool IsLoop = false;
    double StartSeconds = 0;  // where in the recording it begins
};

// Adds up what sounds, piece by piece. Levels change gradually, so that nothing clicks. SDL's own channels
// can't change the pitch of what plays, nor let one music fade into the next.
class SoundMixer {
  public:
    static constexpr int FramesPerSecond = 44100;

    // Voices that were not there before begin, and those that are there no more end with this piece.
    void Mix(std::span<const Voice> voices, std::span<StereoFrame> out);

  private:
    struct Sound {
        bingo::Voice Voice;
        float Level;
        double Position = 0;  // the next frame
        bool IsWanted = true;
    };
    void Want(const Voice& voice);
    void Add(Sound& sound, std::size_t frames);
    void TurnDown();

    std::vector<Sound> _sounds;
    std::vector<float> _sums;  // left and right by turns
    float _gain = 1;           // below 1 while it would be too loud
};

}  // namespace bingo
