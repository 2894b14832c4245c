#pragma once
#include "foundation/Routine.h"
#include "match/MatchConfig.h"

namespace bingo {

// From the choice of a room to its first ball: a tip while all is made ready, then what is to be done.
class BingoFlowGameplayStart {
  public:
    explicit BingoFlowGameplayStart(MatchConfig config) : _config(std::move(config)) {}
    Routine<> Do();

  private:
    void DoStandard();
    Routine<> DoSetup();

    MatchConfig _config;
};

}  // namespace bingo
