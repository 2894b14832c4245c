// bingo-sounds CONTENT OUT: renders the scores of content/sounds, and lists the sounds together with the
// caller's recordings in content/Builtin/Voices. bingo-sounds RECORDING: measures how evenly loud a recorded
// match is. content/sounds/README.md explains how to record one.
#include <fmt/format.h>
#include <sndfile.h>

#include <cmath>
#include <filesystem>
#include <future>
#include <iostream>
#include <optional>
#include <random>
#include <sstream>

#include "app/AudioDefs.h"
#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "tools/sounds/Synthesizer.h"

namespace bingo {

// A row of the table: one instrument of a sound. Rows without a Sound play along with the one above.
struct SoundPart {
    std::string Sound;
    std::string LoopMode;  // empty: plays once
    std::string Instrument;
    double Step = 0;    // in milliseconds
    double Volume = 0;  // in decibels; the loudest part sets that of the whole sound
    double Pan = 0;
    std::string Notes;
};
FIELDS(SoundPart, Sound, LoopMode, Instrument, Step, Volume, Pan, Notes)

namespace {

namespace fs = std::filesystem;

constexpr double EffectLoudness = -15;  // in decibels, as returned by Loudness
constexpr double MusicLoudness = -21;
constexpr double VoiceLoudness = -15;  // 3 above a daub
constexpr double MaxPeak = 0.80;       // headroom for the compression
constexpr double RoomLevel = 0.09;
constexpr double StrumSeconds = 0.014;  // between the notes of a chord

// The folder of the caller's recordings, and the prefix of their ids.
constexpr std::pair<const char*, const char*> Voices[] = {
    {"en-US", AudioDefs::VOICE_EN_US}, {"fr-CA", AudioDefs::VOICE_FR_CA}, {"es-MX", AudioDefs::VOICE_ES_MX}};

using Parts = std::vector<SoundPart>;

bool IsMusic(const SoundPart& sound) {
    return sound.Sound.starts_with("aud_music_");
}

double ToLevel(double decibels) {
    return std::pow(10, decibels / 20);
}

// Converts a pitch such as "c4", "f#5" or "eb3".
double ToHertz(std::string_view pitch) {
    constexpr std::string_view Names = "c d ef g a b";
    const auto name = pitch.empty() ? Names.npos : Names.find(pitch[0]);
    const bool isAltered = pitch.size() == 3 && (pitch[1] == '#' || pitch[1] == 'b');
    if (name == Names.npos || pitch[0] == ' ' || !(isAltered || pitch.size() == 2) || pitch.back() < '0' ||
        pitch.back() > '9')
        throw std::runtime_error(fmt::format("\"{}\" isn't a note", pitch));
    const int halfTone = static_cast<int>(name) + (isAltered ? (pitch[1] == '#' ? 1 : -1) : 0);
    return 440 * std::pow(2, (12 * (pitch.back() - '0' - 4) + halfTone - 9) / 12.0);
}

struct Score {
    std::vector<Note> Notes;
    double Seconds = 0;
};

// Reads what an instrument plays. A step lasts the given seconds.
class ScoreReader {
  public:
    explicit ScoreReader(double step) : _step(step) {}

    Score Read(const std::string& text) {
        std::istringstream tokens(text);
        for (std::string token; tokens >> token;) {
            if (token == "|")
                continue;
            const auto star = token.find('*');
            int times = 1;
            if (star != token.npos && !FromText(TypeOf<int>(), &times, token.substr(star + 1)))
                throw std::runtime_error(fmt::format("\"{}\" does not say how often", token));
            for (int i = 0; i < times; ++i)
                ReadStep(token.substr(0, star));
        }
        if (_score.Seconds <= 0)
            throw std::runtime_error("there are no steps, or they take no time");
        return std::move(_score);
    }

  private:
    void ReadStep(std::string step) {
        if (step == "-") {
            for (std::size_t i = 1; i <= _sounding; ++i)
                _score.Notes[_score.Notes.size() - i].Seconds += _step;
        } else {
            _sounding = 0;
            if (step != ".")
                ReadChord(step);
        }
        _score.Seconds += _step;
    }

    void ReadChord(std::string chord) {
        double level = 1;
        if (chord.back() == '!' || chord.back() == '?') {
            level = chord.back() == '!' ? 1.4 : 0.55;
            chord.pop_back();
        }
        std::istringstream pitches(chord);
        for (std::string pitch; std::getline(pitches, pitch, '+'); ++_sounding) {
            const auto glide = pitch.find('>');
            const std::string end = pitch.substr(glide == pitch.npos ? 0 : glide + 1);
            _score.Notes.push_back({.Start = _score.Seconds + double(_sounding) * StrumSeconds,
                                    .Seconds = _step,
                                    .Hertz = ToHertz(pitch.substr(0, glide)),
                                    .EndHertz = ToHertz(end),
                                    .Level = level});
        }
    }

    double _step;
    Score _score;
    std::size_t _sounding = 0;  // how many of the last notes are held by "-"
};

// Adds small variations, since nobody plays like a machine.
void Humanise(std::vector<Note>& notes, std::minstd_rand& random) {
    std::normal_distribution<double> some;
    for (Note& note : notes) {
        note.Start = std::max(0.0, note.Start + 0.003 * some(random));
        note.Level *= ToLevel(0.7 * some(random));
    }
}

// Repeats a score up to the length of its loop, which the first part sets.
std::vector<Note> Repeat(const Score& score, double seconds) {
    std::vector<Note> notes;
    for (double start = 0; start < seconds - 0.001; start += score.Seconds)
        for (Note note : score.Notes) {
            note.Start += start;
            if (note.Start < seconds)
                notes.push_back(note);
        }
    return notes;
}

// Cuts off the end, where nothing can be heard any more.
void TrimEnd(Recording& recording) {
    const double quiet = Peak(recording) / 1000;
    std::size_t size = recording.Size();
    while (size > 0 && std::abs(recording.Left[size - 1]) + std::abs(recording.Right[size - 1]) < quiet)
        --size;
    recording.Resize(size);
}

Recording Perform(const Parts& parts) {
    Recording recording;
    std::minstd_rand random(7);
    const bool isLoop = !parts[0].LoopMode.empty();
    const bool isMusic = IsMusic(parts[0]);
    double seconds = 0;  // of the loop
    double volume = -100;
    for (const SoundPart& part : parts) {
        const Score score = ScoreReader(part.Step / 1000).Read(part.Notes);
        seconds = seconds > 0 ? seconds : score.Seconds;
        std::vector<Note> notes = isLoop ? Repeat(score, seconds) : score.Notes;
        if (isMusic)
            Humanise(notes, random);
        for (Note& note : notes)
            note.Level *= ToLevel(part.Volume);
        Play(part.Instrument, notes, part.Pan, recording);
        volume = std::max(volume, part.Volume);
    }
    if (isLoop)
        MakeLoop(recording, static_cast<std::size_t>(seconds * SampleRate));
    AddRoom(recording, RoomLevel, isLoop);
    if (!isLoop)
        TrimEnd(recording);

    const double wanted = (isMusic ? MusicLoudness : EffectLoudness) + volume;
    recording.Scale(std::min(ToLevel(wanted - Loudness(recording)), MaxPeak / Peak(recording)));
    return recording;
}

// Adds a sound for each ball: a hoot for its column, and a kalimba for its place in the column.
void AddCalledBalls(std::vector<Parts>& sounds) {
    constexpr int BallsInColumn = 15;
    constexpr std::string_view Scale = "cdega";
    const std::pair<char, const char*> columns[] = {
        {'b', "c5"}, {'i', "d5"}, {'n', "e5"}, {'g', "g5"}, {'o', "a5"}};
    for (int ball = 0; ball < BallsInColumn * 5; ++ball) {
        const auto& [column, call] = columns[ball / BallsInColumn];
        const int place = ball % BallsInColumn;
        const std::string tone = fmt::format("{}{}", Scale[place % 5], 4 + place / 5);
        sounds.push_back({{.Sound = fmt::format("{}{}", column, ball + 1),
                           .Instrument = "owl",
                           .Step = 200,
                           .Volume = -4,
                           .Notes = call},
                          {.Instrument = "kalimba", .Step = 260, .Volume = -6, .Notes = ". " + tone}});
    }
}

std::vector<Parts> ReadTable(const fs::path& file) {
    std::vector<Parts> sounds;
    const std::optional<std::string> text = ReadFile(file);
    if (!text)
        throw std::runtime_error("There is no file " + file.string());
    for (SoundPart& part : FromCsv<SoundPart>(*text, {.File = file})) {
        if (!part.Sound.empty() || sounds.empty())
            sounds.emplace_back();
        sounds.back().push_back(std::move(part));
    }
    AddCalledBalls(sounds);
    return sounds;
}

Recording ReadRecording(const fs::path& file) {
    SF_INFO format{};
    if (file.extension() == ".raw")  // no header, so SDL's driver "disk" wrote it
        format = {.samplerate = SampleRate, .channels = 2, .format = SF_FORMAT_RAW | SF_FORMAT_PCM_16};
    SNDFILE* const input = sf_open(file.c_str(), SFM_READ, &format);
    if (!input)
        throw std::runtime_error(file.string() + ": " + sf_strerror(nullptr));
    std::vector<float> samples(format.frames * format.channels);
    const bool isWhole = sf_readf_float(input, samples.data(), format.frames) == format.frames;
    if (sf_close(input) != 0 || !isWhole)
        throw std::runtime_error(file.string() + " is damaged");
    Recording recording;
    recording.Resize(format.frames);
    for (std::size_t i = 0; i < recording.Size(); ++i) {
        recording.Left[i] = samples[i * format.channels];
        recording.Right[i] = samples[(i + 1) * format.channels - 1];  // the same sample, if it is mono
    }
    return recording;
}

void WriteRecording(const fs::path& file, const Recording& recording) {
    SF_INFO format{.samplerate = SampleRate, .channels = 2, .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS};
    SNDFILE* const output = sf_open(file.c_str(), SFM_WRITE, &format);
    if (!output)
        throw std::runtime_error(file.string() + ": " + sf_strerror(nullptr));
    double quality = 0.5;
    sf_command(output, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    constexpr std::size_t Block = 1024;
    std::vector<float> samples;
    bool isWhole = true;
    for (std::size_t i = 0; i < recording.Size(); ++i) {
        samples.insert(samples.end(), {recording.Left[i], recording.Right[i]});
        if (samples.size() == 2 * Block || i + 1 == recording.Size()) {
            isWhole &= sf_write_float(output, samples.data(), std::ssize(samples)) == std::ssize(samples);
            samples.clear();
        }
    }
    isWhole &= sf_error(output) == 0;
    if (sf_close(output) != 0 || !isWhole)
        throw std::runtime_error(file.string() + " can't be written");
}

// Returns the row by which the game finds the recording.
std::string ListItem(const std::string& id, const char* category, const std::string& file,
                     const std::string& loopMode, const Recording& recording, double gain = 0) {
    return fmt::format("{},{},{},{},{:.3f},{:.1f}\n", id, category, file, loopMode,
                       double(recording.Size()) / SampleRate, gain);
}

Recording Record(const Parts& parts, const fs::path& out) {
    Recording recording = Perform(parts);
    WriteRecording(out / "Sounds" / (parts[0].Sound + ".ogg"), recording);
    return recording;
}

// Lists a line of the caller for each language. The owl hoots what isn't recorded.
std::string MakeLine(const Parts& parts, const fs::path& content, const fs::path& out) {
    const std::string& line = parts[0].Sound;
    std::string items;
    std::optional<Recording> hoot;
    for (const auto& [language, prefix] : Voices) {
        const std::string file = fmt::format("Voices/{}/{}", language, line);
        const fs::path recording = content / "Builtin" / (file + ".ogg");
        if (fs::exists(recording)) {
            const Recording said = ReadRecording(recording);
            items += ListItem(prefix + line, AudioDefs::CATEGORY_VOICE, file, "", said,
                              VoiceLoudness - Loudness(said));
            continue;
        }
        if (!hoot)
            hoot = Record(parts, out);
        items += ListItem(prefix + line, AudioDefs::CATEGORY_VOICE, "Sounds/" + line, "", *hoot);
    }
    return items;
}

std::string MakeSound(const Parts& parts, const fs::path& content, const fs::path& out) {
    const SoundPart& sound = parts[0];
    try {
        if (sound.Sound.find('_') == sound.Sound.npos)
            return MakeLine(parts, content, out);
        // Stingers count as effects too, so that one switch silences them all.
        return ListItem(sound.Sound, IsMusic(sound) ? AudioDefs::CATEGORY_MUSIC : AudioDefs::CATEGORY_SFX,
                        "Sounds/" + sound.Sound, sound.LoopMode, Record(parts, out));
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", sound.Sound, error.what()));
    }
}

void MakeSounds(const fs::path& content, const fs::path& out) {
    fs::remove_all(out / "Sounds");  // also removes sounds that no longer have a score
    fs::create_directories(out / "Sounds");
    std::vector<std::future<std::string>> items;
    for (const Parts& parts : ReadTable(content / "sounds/sounds.csv"))
        items.push_back(std::async(std::launch::async, MakeSound, parts, content, out));
    std::string list = "Id,Category,File,LoopMode,Seconds,Gain\n";
    for (auto& item : items)
        list += item.get();
    WriteFile(out / "Templates/Audio/AudioController.csv", list);
}

void Measure(const fs::path& file) {
    constexpr float Ceiling = 32767 / 32768.0F;
    const Recording recording = ReadRecording(file);
    std::ptrdiff_t cutOff = 0;
    for (const auto* const side : {&recording.Left, &recording.Right})
        cutOff += std::ranges::count_if(*side, [](float sample) { return std::abs(sample) >= Ceiling; });
    std::vector<double> moments = Loudnesses(recording);
    std::ranges::sort(moments);
    fmt::print("{} samples at the ceiling; the loudest moment is {:.1f} dB above the median\n", cutOff,
               moments.back() - moments[moments.size() / 2]);
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    if (count < 2 || count > 3 || *arguments[1] == '-') {
        std::cerr << "usage: bingo-sounds CONTENT OUT\n"
                     "       bingo-sounds RECORDING    how evenly loud it is\n";
        return 2;
    }
    try {
        if (count == 2)
            bingo::Measure(arguments[1]);
        else
            bingo::MakeSounds(arguments[1], arguments[2]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
