#pragma once
#include <string>
#include <vector>

#include "match/IMatchView.h"
#include "platform/Window.h"

namespace bingo {

// What a player does, for runs that nobody plays. Each line has its second, counted from the start, and one
// of
//
//     2.5 tap 120,-300        a place of the scene, whose middle is 0,0
//     2.5 tap bingoButton     the middle of an object, by its name; "BingoCard_2/bingoButton" is the
//                             one that is shown somewhere below the other
//     3 press BingoSquare_07  like a tap, but his finger stays down, or slides there if it is down already
//     4 release               until now
//     5 play                  from now on he daubs what is called, opens mystery balls and calls his bingos
//     5 fire                  and he fires each power play as soon as it is ready, too
//     60 rest                 and from now on no more
//
// Empty lines, and those that begin with #, are for the reader.
class TapScript {
  public:
    TapScript(const std::string& file, std::string_view text);  // throws with file and line
    static TapScript Take(ScreenOptions& options);              // --taps FILE; without it nobody taps

    // What is due by now.
    void Step(Scene& scene);

  private:
    struct Tap {
        double Second;
        std::string Action;
        std::string Target;
    };
    void Do(const Tap& tap, Scene& scene);
    void PlayOn(const Scene& scene);
    std::optional<MatchPlace> FindNext() const;

    std::vector<Tap> _taps;
    std::size_t _next = 0;
    bool _isPlaying = false;
    bool _isFiring = false;
    bool _isPressing = false;
    double _busyUntil = 0;
};

}  // namespace bingo
