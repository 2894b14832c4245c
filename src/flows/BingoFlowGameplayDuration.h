#pragma once
#include "foundation/Routine.h"
#include "match/MatchConfig.h"

namespace bingo {

// The match itself: it lives by the ticks of this flow. At its end come the extra daubs, if he has won with
// bingos to spare, or else its result.
class BingoFlowGameplayDuration {
  public:
    explicit BingoFlowGameplayDuration(MatchConfig config) : _config(std::move(config)) {}
    Routine<> Do();

  private:
    MatchConfig _config;
};

// Bingos that are left become daubs, one after the other.
class BingoFlowGameplayExtraDaub {
  public:
    explicit BingoFlowGameplayExtraDaub(MatchConfig config) : _config(std::move(config)) {}
    Routine<> Do();

  private:
    MatchConfig _config;
};

}  // namespace bingo
