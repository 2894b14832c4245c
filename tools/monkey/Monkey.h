#pragma once
#include "tools/monkey/Audit.h"
#include "tools/monkey/Hands.h"
#include "tools/monkey/Weather.h"

namespace bingo {

// A player who taps at random. His seed decides who he is and all that he and the server do.
//
// He plays in rounds: some minutes of mischief in changing weather, then, with a sound server, to the map,
// where all is audited.
class Monkey {
  public:
    struct Options {
        int Seed = 1;
        bool Fuzzes = false;   // the server spoils its answers, so any error is in order
        bool StaysOn = false;  // he never ends the game, so that what grows has hours to do it
    };

    Monkey(const Options& options, bingo::Cage::Diary diary);
    std::optional<Fault> Play(double seconds);  // of the game, and on to the end of that round

    bingo::Cage Cage;

  private:
    void MakeMischief(double seconds);
    void Act(bool playsWell);
    void MeetFate();
    void StartAgain();
    void Disturb();
    void LetTimePass();
    void GoToMap();
    bool IsOnMap();
    void Audit();
    void WatchGrowth();
    void ChangeFortune();
    void Launch();

    Options _options;
    std::vector<std::string> _passion;  // the likes to which he comes back
    bool _isLucky = false;              // he wins most matches within seconds
    Trial _trial;
    Hands _hands{Cage};
    Weather _weather{Cage};
    Growth _growth;
    double _lastMeasured = 0;
    std::int64_t _userId = 0;  // when he last was at rest
};

}  // namespace bingo
