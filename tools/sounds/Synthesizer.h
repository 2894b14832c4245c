#pragma once
#include <string_view>
#include <vector>

namespace bingo {

constexpr int SampleRate = 44100;

// A note of an instrument. Sustained notes may glide to another pitch, struck ones ring out by themselves.
struct Note {
    double Start = 0;    // in seconds
    double Seconds = 0;  // how long it is held
    double Hertz = 0;
    double EndHertz = 0;
    double Level = 1;
};

// A stereo recording.
struct Recording {
    std::vector<float> Left, Right;
    std::size_t Size() const { return Left.size(); }
    void Resize(std::size_t size);
    void Scale(double level);
};

// Adds the notes to the recording, which grows as they ring out. Pan goes from -1, left, to 1, right. Throws
// if there is no such instrument.
void Play(std::string_view instrument, const std::vector<Note>& notes, double pan, Recording& out);

// Cuts the recording at this size, and mixes the rest into its beginning, so that it can be repeated without
// a gap.
void MakeLoop(Recording& recording, std::size_t size);

// Adds the reverberation that all rendered sounds share.
void AddRoom(Recording& recording, double level, bool isLoop);

double Peak(const Recording& recording);

// Return the perceived loudness in decibels. Loudnesses measures 0.4 seconds at a time, every 0.1 seconds,
// and Loudness returns the highest of these values.
std::vector<double> Loudnesses(const Recording& recording);
double Loudness(const Recording& recording);

}  // namespace bingo
