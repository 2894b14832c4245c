#pragma once
#include <limits>
#include <list>
#include <map>
#include <set>

#include "foundation/Clock.h"
#include "foundation/fields/Fields.h"
#include "platform/sound/Speaker.h"

namespace bingo {

// How a sound repeats. An item has a single recording, so all modes but DoNotLoop do the same.
ENUM(LoopMode, DoNotLoop, LoopSubitem, LoopSequence, LoopSequenceWithoutGaps)

// A sound that can be played, as a row of a table.
struct SoundItem {
    std::string Id;
    std::string Category;
    std::string File;  // of its recording
    bingo::LoopMode LoopMode = LoopMode::DoNotLoop;
    double Seconds = 0;
    double Gain = 0;  // in decibels: how much louder than recorded
};

// A playing item. Callers of Play may set its public members.
struct PlayingSound {
    const SoundItem* Item = nullptr;
    double DelaySeconds = 0;  // until it begins
    double StartSeconds = 0;  // where to begin in the recording
    float Volume = 1;
    float Pitch = 1;  // 2 is an octave higher, and takes half the time

    double SecondsLeft() const;  // until its recording ends, including the delay

  private:
    friend class SoundPlayer;
    bool HasEnded() const;

    static constexpr double Never = std::numeric_limits<double>::infinity();
    double _time = Never;  // of the clock at the last Update
    std::uint32_t _number = 0;
    bool _hasBegun = false;
    double _played = 0;     // seconds of the recording so far
    double _wait = 0;       // seconds until it fades
    double _fade = 1;       // from 0, silent, to 1
    double _fadeSpeed = 0;  // per second; below 0 it fades out
    float _hush = 1;        // volume factor; falls when the same item is played again
};

// The sounds of the game, played by their ids. Unknown ids are ignored, and without a speaker all is silent.
// Time is that of the clock: call Update at the end of each frame.
//
//     if (PlayingSound* beep = sounds.Play("aud_sfx_lastTenBingoHurryBeep"))
//         beep->Pitch = 1.5F;
class SoundPlayer {
  public:
    explicit SoundPlayer(const Clock& clock, ISpeaker* speaker = nullptr)
        : _clock(clock), _speaker(speaker) {}
    void Add(SoundItem item) { _items[item.Id] = std::move(item); }
    void Update();

    bool IsKnown(std::string_view id) const { return _items.contains(id); }
    std::set<std::string> UnknownIds;  // that were passed to Play
    void SetLoopMode(std::string_view id, LoopMode mode);

    // In decibels: 0 leaves the recordings as they are, and -80 is silence.
    double GetVolume(std::string_view category) const;
    void SetVolume(const std::string& category, double decibels) { _volumes[category] = decibels; }

    // Return null if the id is unknown. The pointer is valid until the next Update.
    PlayingSound* Play(std::string_view id);
    PlayingSound* PlayMusic(std::string_view id);  // replaces all other sounds of its category
    double MusicFadeSeconds = 0;                   // from one track to the next

    // While a sound of the category Foreground is heard, those of the category Background are quieter.
    std::string Foreground, Background;

    // Stopped sounds no longer count as playing, even while they can still be heard.
    std::vector<PlayingSound*> FindPlaying(std::string_view id);
    std::vector<PlayingSound*> FindPlayingIn(std::string_view category);
    void Stop(PlayingSound& sound, double fadeSeconds = 0.1, double waitSeconds = 0);

  private:
    void Advance(PlayingSound& sound);
    void HushEarlierPlays(const PlayingSound& sound);
    void DuckBackground();
    bool IsSilent(std::string_view category) const;
    Voice ToVoice(const PlayingSound& sound) const;

    const Clock& _clock;
    ISpeaker* _speaker;
    std::map<std::string, SoundItem, std::less<>> _items;
    std::map<std::string, double, std::less<>> _volumes;  // by category
    std::list<PlayingSound> _playing;
    std::uint32_t _count = 0;
    double _time = 0;     // of the clock, at the last Update
    double _ducking = 0;  // of the background, from 0 (normal) to 1 (quietest)
    std::vector<Voice> _voices;
};

}  // namespace bingo
