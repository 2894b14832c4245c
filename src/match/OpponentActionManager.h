#pragma once
#include "app/ISocialUser.h"
#include "foundation/PriorityQueue.h"
#include "foundation/Random.h"
#include "match/Distribution.h"

namespace bingo {

class BingoGame;
struct BnMatchTuningDto;

// When the opponents call bingo. That is drawn before the first ball, from what other players needed.
class OpponentActionManager {
  public:
    explicit OpponentActionManager(BingoGame& game) : _game(game) {}

    // Returns how many bingos the room has for all, the player too. The first draws of the match.
    int InitGameplay(const BnMatchTuningDto& tuning);

    void PrepareActionsOnBall(bool isCallable);  // mystery balls bring no bingo
    void Tick();

    void OffsetTimeActionDelay(double seconds) { _timeActionDelay += seconds; }  // of all calls to come
    void ClearActions() { _actionQueue.Clear(); }

  private:
    void DrawCalls(int callNumber);

    BingoGame& _game;
    Distribution _distributionBingo;
    Distribution _distributionObjective;
    std::vector<int> _calls;                               // after each ball
    PriorityQueue<const ISocialUser*> _actionQueue{1024};  // by the time of the match
    double _ballSequenceTime = 0;
    double _timeActionDelay = 0;
    double _callTimeDelay = 0;
    double _callTimeSpread = 0;
};

}  // namespace bingo
