#pragma once
#include <optional>

#include "main/TapScript.h"
#include "platform/Window.h"

namespace bingo {

// A match without all that lies round it, to play it or to take pictures of it: those of a room, a number of
// cards and a seed are the same each time.
class MatchTrial {
  public:
    // --match ROOM,CARDS,SEED, which is taken off the options. None without it.
    static std::optional<MatchTrial> Take(ScreenOptions& options);
    void Run(const ScreenOptions& options, TapScript& taps) const;  // throws when there is no such match

  private:
    int _roomId = 0, _cards = 0, _seed = 0;
};

}  // namespace bingo
