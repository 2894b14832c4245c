#pragma once
#include "foundation/Routine.h"
#include "match/MatchConfig.h"

namespace bingo {

// Reports the match that was played, in the story or in an event, and shows what the player has won.
class BingoFlowGameplayEnd {
  public:
    explicit BingoFlowGameplayEnd(MatchConfig config) : _config(std::move(config)) {}
    Routine<> Do();

  private:
    MatchConfig _config;
};

}  // namespace bingo
