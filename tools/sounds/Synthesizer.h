#pragma once
#include <string_view>
#include <vector>

namespace bingo {

constexpr int SampleRate = 44100;

// One pitch of an instrument. Sustained ones may glide to another pitch, struck ones ring out by themselves.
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

// Adds the notes to the recording, which grows as they ring out. Pan goes from -1, left, to 1. Throws when
// there is no such instrument.
void Play(std::string_view instrument, const std::vector<Note>& notes, double pan, Recording& out);

// Folds what rings on after the end back to the beginning, so that the recording can follow on itself.
void MakeLoop(Recording& recording, std::size_t size);

// Puts the recording in the small room in which all sounds of the game are heard.
void AddRoom(Recording& recording, double level, bool isLoop);

double Peak(const Recording& recording);

// As the ear weighs them, in decibels: of each 0.4 seconds, a new one every 0.1, and of the loudest.
std::vector<double> Loudnesses(const Recording& recording);
double Loudness(const Recording& recording);

}  // namespace bingo
