#pragma once
#include "foundation/Routine.h"
#include "match/MatchConfig.h"

namespace bingo {

// Leads from the choice of a room, in the story or in an event, to its first ball. Shows a tip while
// everything loads, then the objectives.
class BingoFlowGameplayStart {
  public:
    explicit BingoFlowGameplayStart(MatchConfig config) : _config(std::move(config)) {}
    Routine<> Do();
    Routine<> DoAtOnce();  // for developers: skips everything shown before the match

  private:
    void Enter() const;
    bool IsEvent() const { return _config.MatchType == BnMatchType::MatchEvent; }
    bool HasMovedOn() const;
    Routine<> RequestMatch();
    void GiveUp() const;
    Routine<> DoSetup();
    void Deal() const;
    void Begin() const;

    MatchConfig _config;
};

}  // namespace bingo
