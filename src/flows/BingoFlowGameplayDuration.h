#pragma once
#include "foundation/Routine.h"
#include "match/MatchConfig.h"

namespace bingo {

// Runs a match to its end. If it was won with bingos left, extra daubs follow, otherwise the result.
class BingoFlowGameplayDuration {
  public:
    explicit BingoFlowGameplayDuration(MatchConfig config) : _config(std::move(config)) {}
    Routine<> Do();

  private:
    MatchConfig _config;
};

// Exchanges the remaining bingos, one after another, for chances of a daub.
class BingoFlowGameplayExtraDaub {
  public:
    explicit BingoFlowGameplayExtraDaub(MatchConfig config) : _config(std::move(config)) {}
    Routine<> Do();

  private:
    MatchConfig _config;
};

}  // namespace bingo
