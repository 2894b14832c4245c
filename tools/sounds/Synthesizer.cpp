#include "tools/sounds/Synthesizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numbers>
#include <numeric>
#include <random>
#include <stdexcept>
#include <string>

namespace bingo {
namespace {

constexpr double Tau = 2 * std::numbers::pi;
constexpr double MiddleC = 261.63;
constexpr int ControlSteps = 32;  // samples between two updates of a gliding pitch

// Returns the factor per sample for a level that falls by 60 decibels in this time.
double Fall(double seconds) {
    return std::pow(0.001, 1 / (seconds * SampleRate));
}

// A sine tone of a struck or plucked instrument.
struct Partial {
    double Ratio;  // of its pitch to that of the note
    double Level;
    double Seconds;  // until it has fallen by 60 decibels, at middle C; higher notes are shorter
};

// A tone whose pitch may move, as of wind, bowed strings or drums. Silent without Harmonics.
struct Tone {
    std::vector<double> Harmonics;
    double Attack = 0.03;  // in seconds
    double Release = 0.1;
    double Seconds = 0;      // until it has fallen by 60 decibels; 0: as long as the note
    double Bend = 1;         // the first pitch, as a ratio to the note's
    double BendSeconds = 1;  // until it reaches the note's pitch
    double Vibrato = 0;      // in half tones
    int Players = 1;
};

// The noise of air, wood, sand or paper, higher for higher notes. Without Seconds it swells and fades with
// the note.
struct Noise {
    double Level = 0;
    double Ratio = 1;
    double Focus = 1;  // the higher, the clearer the pitch
    double Attack = 0.002;
    double Seconds = 0;  // as in Partial, but the same for all notes
    double Grains = 0;   // per second; 0: smooth
};

struct Instrument {
    std::vector<Partial> Partials;
    Tone Sung;
    Noise Rustle;
};

// Returns the partials of a string plucked at this part of its length.
std::vector<Partial> String(int count, double place, double dullness, double seconds) {
    std::vector<Partial> partials;
    for (int i = 1; i <= count; ++i)
        partials.push_back({i * std::sqrt(1 + 0.0001 * i * i),
                            std::abs(std::sin(i * place * std::numbers::pi)) / std::pow(i, dullness),
                            seconds / (1 + 0.25 * (i - 1))});
    return partials;
}

const std::map<std::string_view, Instrument> Instruments{
    // percussion with a pitch
    {"marimba",
     {.Partials = {{1, 1, 1.1}, {3.95, 0.16, 0.35}, {9.9, 0.035, 0.12}},
      .Rustle = {.Level = 0.10, .Ratio = 2.2, .Focus = 1.2, .Seconds = 0.035}}},
    {"kalimba",
     {.Partials = {{1, 1, 1.7}, {2.0, 0.07, 1.0}, {5.4, 0.10, 0.30}, {8.9, 0.03, 0.10}},
      .Rustle = {.Level = 0.07, .Ratio = 3, .Focus = 1, .Seconds = 0.025}}},
    {"bells",
     {.Partials = {{1, 1, 2.6}, {2.0, 0.16, 1.8}, {3.0, 0.10, 1.2}, {5.4, 0.05, 0.5}},
      .Rustle = {.Level = 0.02, .Ratio = 4, .Focus = 1, .Seconds = 0.02}}},
    {"bones",
     {.Partials = {{1, 1, 0.35}, {2.95, 0.35, 0.20}, {6.1, 0.14, 0.10}},
      .Rustle = {.Level = 0.25, .Ratio = 3, .Focus = 1.5, .Seconds = 0.03}}},
    {"wood",
     {.Partials = {{1, 1, 0.16}, {1.51, 0.35, 0.11}, {2.6, 0.18, 0.07}},
      .Rustle = {.Level = 0.30, .Ratio = 1.6, .Focus = 2, .Seconds = 0.03}}},
    {"timpani",
     {.Partials = {{1, 1, 1.5}, {1.5, 0.55, 1.1}, {1.99, 0.35, 0.8}, {2.44, 0.20, 0.6}, {3.0, 0.1, 0.4}},
      .Rustle = {.Level = 0.25, .Ratio = 2, .Focus = 0.7, .Seconds = 0.06}}},

    // strings
    {"harp", {.Partials = String(20, 0.42, 1.25, 2.2)}},
    {"lute",
     {.Partials = String(20, 0.27, 1.15, 1.1), .Rustle = {.Level = 0.05, .Ratio = 3, .Seconds = 0.02}}},
    {"pizzicato",
     {.Partials = String(16, 0.31, 1.2, 0.45), .Rustle = {.Level = 0.12, .Ratio = 2, .Seconds = 0.03}}},
    {"bass",
     {.Partials = String(16, 0.36, 1.4, 1.1), .Rustle = {.Level = 0.05, .Ratio = 5, .Seconds = 0.03}}},
    {"strings",
     {.Sung = {.Harmonics = {1, 0.5, 0.35, 0.26, 0.2, 0.16, 0.13, 0.1, 0.08, 0.06},
               .Attack = 0.22,
               .Release = 0.45,
               .Vibrato = 0.10,
               .Players = 3}}},
    {"viola",
     {.Sung = {.Harmonics = {1, 0.55, 0.36, 0.22, 0.12, 0.07, 0.04},
               .Attack = 0.025,
               .Release = 0.12,
               .Vibrato = 0.08,
               .Players = 2}}},

    // wind
    {"owl",
     {.Sung = {.Harmonics = {1, 0.2, 0.12, 0.05, 0.03},
               .Attack = 0.045,
               .Release = 0.12,
               .Bend = 0.94,
               .BendSeconds = 0.05,
               .Vibrato = 0.12},
      .Rustle = {.Level = 0.06, .Ratio = 3, .Focus = 1, .Attack = 0.03}}},
    {"clarinet",
     {.Sung = {.Harmonics = {1, 0.04, 0.42, 0.04, 0.16, 0.03, 0.06},
               .Attack = 0.035,
               .Release = 0.09,
               .Vibrato = 0.10}}},

    // drops, drums and crickets
    {"drop",
     {.Sung = {.Harmonics = {1}, .Attack = 0.004, .Seconds = 0.22, .Bend = 0.55, .BendSeconds = 0.07}}},
    {"drum",
     {.Sung = {.Harmonics = {1, 0.12}, .Attack = 0.002, .Seconds = 0.38, .Bend = 1.9, .BendSeconds = 0.035},
      .Rustle = {.Level = 0.16, .Ratio = 4, .Focus = 0.7, .Seconds = 0.05}}},
    {"cricket", {.Sung = {.Harmonics = {1}, .Attack = 0.006, .Seconds = 0.035}}},

    // noises
    {"breeze", {.Rustle = {.Level = 1, .Focus = 1.6}}},
    {"shaker", {.Rustle = {.Level = 1, .Focus = 1.2, .Attack = 0.012, .Seconds = 0.09}}},
    {"clap", {.Rustle = {.Level = 1, .Focus = 1.4, .Attack = 0.001, .Seconds = 0.13}}},
    {"paper", {.Rustle = {.Level = 1, .Focus = 0.9, .Attack = 0.01, .Grains = 900}}},
    {"sand", {.Rustle = {.Level = 1, .Focus = 1.1, .Grains = 3500}}},
};

// A band-pass filter whose pitch may glide.
struct PitchFilter {
    double Pass(double in, double bend, double focus) {
        const double passed = (_band + bend * (in - _low)) / (1 + bend * (bend + 1 / focus));
        _band = 2 * passed - _band;
        _low += 2 * bend * passed;
        return passed / focus;
    }

  private:
    double _band = 0, _low = 0;
};

// Mixes notes into a recording, at one position between left and right.
class Track {
  public:
    Track(Recording& out, double pan)
        : _out(out),
          _left(std::cos((pan + 1) * std::numbers::pi / 4)),
          _right(std::sin((pan + 1) * std::numbers::pi / 4)) {}

    void Play(const Instrument& instrument, const Note& note) {
        for (const Partial& partial : instrument.Partials)
            Strike(partial, note);
        if (!instrument.Sung.Harmonics.empty())
            for (int player = 0; player < instrument.Sung.Players; ++player)
                Sing(instrument.Sung, note, player);
        if (instrument.Rustle.Level > 0)
            Rustle(instrument.Rustle, note);
    }

  private:
    template <class NextSample>
    void Write(const Note& note, double seconds, NextSample nextSample) {
        const auto start = static_cast<std::size_t>(note.Start * SampleRate);
        const std::size_t end = start + static_cast<std::size_t>(seconds * SampleRate);
        if (end > _out.Size())
            _out.Resize(end);
        for (std::size_t i = start; i < end; ++i) {
            const double sample = nextSample((i - start) / double(SampleRate)) * note.Level;
            _out.Left[i] += static_cast<float>(sample * _left);
            _out.Right[i] += static_cast<float>(sample * _right);
        }
    }

    // Computes each sample of a fading sine from the two before it.
    void Strike(const Partial& partial, const Note& note) {
        const double hertz = note.Hertz * partial.Ratio;
        if (hertz > 14000)
            return;
        const double seconds = partial.Seconds * std::pow(MiddleC / note.Hertz, 0.55);
        const double fall = Fall(seconds);
        const double turn = Tau * hertz / SampleRate;
        const double first = 2 * fall * std::cos(turn);
        const double second = -fall * fall;
        double last = 0;
        double beforeLast = -partial.Level * std::sin(turn) / fall;
        Write(note, seconds, [=](double time) mutable {
            const double sample = last;
            last = first * last + second * beforeLast;
            beforeLast = sample;
            return sample * std::min(1.0, time / 0.0015);
        });
    }

    void Sing(const Tone& tone, const Note& note, int player) {
        constexpr int CycleSize = 1024;
        std::array<float, CycleSize + 1> cycle{};
        for (int i = 0; i <= CycleSize; ++i)
            for (std::size_t h = 0; h < tone.Harmonics.size(); ++h)
                cycle[i] +=
                    static_cast<float>(tone.Harmonics[h] * std::sin(Tau * i * double(h + 1) / CycleSize));

        const double held = tone.Seconds > 0 ? tone.Seconds : std::max(note.Seconds, tone.Attack);
        const double total = held + (tone.Seconds > 0 ? 0 : tone.Release);
        const double fall = tone.Seconds > 0 ? Fall(tone.Seconds) : 1;
        const double tune = std::pow(2, (player - (tone.Players - 1) / 2.0) * 0.07 / 12) / SampleRate;
        double phase = player * 0.37, pace = 0;
        double level = (tone.Seconds > 0 ? 1.0 : 0.4) / tone.Players;  // held notes seem louder
        int step = 0;
        Write(note, total, [=](double time) mutable {
            if (step++ % ControlSteps == 0) {
                // The pitch leaves late and arrives early.
                const double glide = std::clamp(time / held * 1.6 - 0.3, 0.0, 1.0);
                const double wave = tone.Vibrato * std::clamp(time * 3 - 0.5, 0.0, 1.0) *
                                    std::sin(Tau * (5.1 + 0.3 * player) * time);
                const double bend = time < tone.BendSeconds ? 1 - time / tone.BendSeconds : 0;
                pace = tune * note.Hertz *
                       std::pow(note.EndHertz / note.Hertz, glide * glide * (3 - 2 * glide)) *
                       std::pow(2, wave / 12) * (1 + (tone.Bend - 1) * bend);
            }
            phase += pace;
            phase -= phase >= 1 ? 1 : 0;

            level *= fall;
            const double rise = std::clamp(time / tone.Attack, 0.0, 1.0);
            const double end = std::clamp((total - time) / std::min(tone.Release, total), 0.0, 1.0);
            const double place = phase * CycleSize;
            const int index = static_cast<int>(place);
            const double sample = cycle[index] + (cycle[index + 1] - cycle[index]) * (place - index);
            return sample * level * rise * rise * (3 - 2 * rise) * end * end;
        });
    }

    void Rustle(const Noise& noise, const Note& note) {
        const bool isHeld = noise.Seconds == 0;
        const double total = isHeld ? note.Seconds : noise.Attack + noise.Seconds;
        const double fall = isHeld ? 1 : Fall(noise.Seconds);
        const double grains = noise.Grains > 0 ? noise.Grains / SampleRate : 1;
        double fallen = 1, level = 0, bend = 0;
        PitchFilter first, second;
        int step = 0;
        Write(note, total, [=, this](double time) mutable {
            if (step++ % ControlSteps == 0) {
                const double hertz =
                    noise.Ratio * note.Hertz * std::pow(note.EndHertz / note.Hertz, time / total);
                bend = std::tan(std::numbers::pi * std::min(hertz, 15000.0) / SampleRate);
                level = 0.35 * noise.Level / std::sqrt(hertz / noise.Focus / SampleRate * grains);
            }
            const double air = Chance() < grains ? 2 * Chance() - 1 : 0;
            const double passed = second.Pass(first.Pass(air, bend, noise.Focus), bend, noise.Focus);
            if (time > noise.Attack)
                fallen *= fall;
            const double swell = isHeld ? std::pow(std::sin(std::numbers::pi * std::sqrt(time / total)), 2)
                                        : std::min(1.0, time / noise.Attack);
            return passed * level * fallen * swell;
        });
    }

    double Chance() { return _random() * (1.0 / std::minstd_rand::max()); }  // from 0 to 1

    Recording& _out;
    double _left;
    double _right;
    std::minstd_rand _random{7};
};

// Reverberation: delays that feed each other, and get duller each time.
class Room {
  public:
    Room() {
        for (std::size_t i = 0; i < Lengths.size(); ++i)
            _lines[i].resize(Lengths[i]);
    }

    std::pair<float, float> Hear(float left, float right) {
        std::array<float, Lengths.size()> heard;
        float sum = 0;
        for (std::size_t i = 0; i < heard.size(); ++i) {
            const float now = _lines[i][_time % Lengths[i]];
            _dull[i] += 0.55F * (now - _dull[i]);
            heard[i] = _dull[i];
            sum += heard[i];
        }
        for (std::size_t i = 0; i < heard.size(); ++i)
            _lines[i][_time % Lengths[i]] =
                (i % 2 ? right : left) + Feedback * (heard[i] - sum * 2 / float(heard.size()));
        ++_time;
        return {heard[0] - heard[2] + heard[4] - heard[6], heard[1] - heard[3] + heard[5] - heard[7]};
    }

  private:
    static constexpr std::array<std::size_t, 8> Lengths{1123, 1277, 1429, 1583, 1789, 1951, 2143, 2311};
    static constexpr float Feedback = 0.80F;
    std::array<std::vector<float>, Lengths.size()> _lines;
    std::array<float, Lengths.size()> _dull{};
    std::size_t _time = 0;
};

// Filters that weight a sound like the ear: those of ITU-R BS.1770, for 44,100 Hz.
class Ear {
  public:
    double Hear(double sample) { return _low.Pass(_high.Pass(sample)); }

  private:
    struct Filter {
        double B0, B1, B2, A1, A2;
        double S1 = 0, S2 = 0;
        double Pass(double in) {
            const double out = B0 * in + S1;
            S1 = B1 * in - A1 * out + S2;
            S2 = B2 * in - A2 * out;
            return out;
        }
    };
    Filter _high{1.5308412300498355, -2.6509799951536985, 1.1690790799210682, -1.6636551132560204,
                 0.7125954280732254};
    Filter _low{1, -2, 1, -1.9891696736297957, 0.9891990357870394};
};

}  // namespace

void Recording::Resize(std::size_t size) {
    Left.resize(size);
    Right.resize(size);
}

void Recording::Scale(double level) {
    for (auto* const side : {&Left, &Right})
        for (float& sample : *side)
            sample *= static_cast<float>(level);
}

void Play(std::string_view instrument, const std::vector<Note>& notes, double pan, Recording& out) {
    const auto found = Instruments.find(instrument);
    if (found == Instruments.end())
        throw std::runtime_error("there is no instrument \"" + std::string(instrument) + '"');
    Track track(out, pan);
    for (const Note& note : notes)
        track.Play(found->second, note);
}

void MakeLoop(Recording& recording, std::size_t size) {
    for (auto* const side : {&recording.Left, &recording.Right})
        for (std::size_t i = size; i < side->size(); ++i)
            (*side)[i % size] += (*side)[i];
    recording.Resize(size);
}

void AddRoom(Recording& recording, double level, bool isLoop) {
    constexpr double RingsOn = 1.2;
    Room room;
    if (isLoop)  // a loop begins with the reverberation of its end
        for (std::size_t i = 0; i < recording.Size(); ++i)
            room.Hear(recording.Left[i], recording.Right[i]);
    else
        recording.Resize(recording.Size() + static_cast<std::size_t>(RingsOn * SampleRate));
    for (std::size_t i = 0; i < recording.Size(); ++i) {
        const auto [left, right] = room.Hear(recording.Left[i], recording.Right[i]);
        recording.Left[i] += static_cast<float>(left * level);
        recording.Right[i] += static_cast<float>(right * level);
    }
}

double Peak(const Recording& recording) {
    float peak = 0;
    for (const auto* const side : {&recording.Left, &recording.Right})
        for (const float sample : *side)
            peak = std::max(peak, std::abs(sample));
    return peak;
}

std::vector<double> Loudnesses(const Recording& recording) {
    constexpr std::size_t Step = SampleRate / 10;
    constexpr int StepsAtOnce = 4;
    std::vector<double> energies(recording.Size() / Step + 1 + StepsAtOnce);
    for (const auto* const side : {&recording.Left, &recording.Right}) {
        Ear ear;
        for (std::size_t i = 0; i < side->size(); ++i)
            energies[i / Step] += std::pow(ear.Hear((*side)[i]), 2);
    }
    std::vector<double> loudnesses;
    for (std::size_t i = 0; i + StepsAtOnce <= energies.size(); ++i) {
        const double energy = std::accumulate(&energies[i], &energies[i] + StepsAtOnce, 1e-12);
        loudnesses.push_back(10 * std::log10(energy / (Step * StepsAtOnce)) - 0.691);
    }
    return loudnesses;
}

double Loudness(const Recording& recording) {
    return std::ranges::max(Loudnesses(recording));
}

}  // namespace bingo
