#pragma once
#include "foundation/Routine.h"
#include "match/MatchConfig.h"

namespace bingo {

// From the choice of a room, the story's or an event's, to its first ball: a tip while all is made ready,
// then what is to be done.
class BingoFlowGameplayStart {
  public:
    explicit BingoFlowGameplayStart(MatchConfig config) : _config(std::move(config)) {}
    Routine<> Do();
    Routine<> DoAtOnce();  // for developers: the same match, with nothing shown before it

  private:
    void Enter() const;
    bool IsEvent() const { return _config.MatchType == BnMatchType::MatchEvent; }
    bool HasMovedOn() const;
    Routine<> AskForMatch();
    void GiveUp() const;
    Routine<> DoSetup();
    void Deal() const;
    void Begin() const;

    MatchConfig _config;
};

}  // namespace bingo
