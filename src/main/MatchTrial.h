#pragma once
#include <optional>

#include "foundation/Routine.h"
#include "match/MatchConfig.h"
#include "platform/drawing/Window.h"

namespace bingo {

// A flow that goes straight into a match as soon as the game has started, to play it or to take pictures of
// it: those of a room, a number of cards and a seed are the same each time. It costs nothing, and from its
// first ball on the game is as ever.
class MatchTrial {
  public:
    // --match ROOM,CARDS,SEED, which is taken off the options. None without it; throws when there is no such
    // match.
    static std::optional<MatchTrial> Take(ScreenOptions& options);
    Routine<> Do();

  private:
    MatchConfig _config;
};

}  // namespace bingo
