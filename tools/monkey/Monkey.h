#pragma once
#include "tools/monkey/Audit.h"
#include "tools/monkey/Hands.h"
#include "tools/monkey/Weather.h"

namespace bingo {

// A simulated player that taps at random. The seed decides what it and the server do.
//
// Plays in rounds: minutes of random input while the server often has trouble, then, with a working server,
// to the map for an audit.
class Monkey {
  public:
    struct Options {
        int Seed = 1;
        bool Fuzzes = false;   // the server corrupts its responses, so errors are expected
        bool StaysOn = false;  // avoids ending the game, so that slow leaks have hours to grow
    };

    Monkey(const Options& options, bingo::Cage::Diary diary);
    std::optional<Fault> Play(double seconds);  // of game time; finishes the last round

    bingo::Cage Cage;

  private:
    void MakeMischief(double seconds);
    void Act(bool playsWell);
    void EndMatchByChance();
    void StartAgain();
    void Disturb();
    void LetTimePass();
    void GoToMap();
    bool IsOnMap();
    void Audit();
    void WatchMatch();
    void WatchGrowth();
    void ChangeFortune();
    void Launch();

    Options _options;
    std::vector<std::string> _mainLikes;  // Hands::Likes in most rounds
    bool _isLucky = false;                // wins most matches within seconds
    bool _isUndisturbed = false;          // plays on and on, with a distant server that works
    Trial _trial;
    Hands _hands{Cage};
    Weather _weather{Cage};
    Growth _growth;
    double _lastMeasured = 0;
    std::int64_t _userId = 0;  // at the last audit
};

}  // namespace bingo
