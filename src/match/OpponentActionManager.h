#pragma once
#include "foundation/containers/PriorityQueue.h"
#include "match/ActionCreators.h"

namespace bingo {

class BingoGame;

// Makes opponents call bingo, each a moment after its ball.
class OpponentActionManager {
  public:
    explicit OpponentActionManager(BingoGame& game) : _game(game) {}
    void Init(IActionCreator& actionCreator);  // which must outlive the match

    void PrepareActionsOnBall(bool isCallable);  // isCallable is false for mystery balls
    void Tick();

    bool HasPending() const { return _actionQueue.Count() > 0; }
    void OffsetTimeActionDelay(double seconds) { _timeActionDelay += seconds; }  // delays all further calls
    void ClearActions() { _actionQueue.Clear(); }

  private:
    BingoGame& _game;
    IActionCreator* _actionCreator = nullptr;
    std::vector<const ISocialUser*> _actionList;           // who calls after the latest number
    PriorityQueue<const ISocialUser*> _actionQueue{1024};  // by due time, in seconds
    double _ballSequenceTime = 0;
    double _timeActionDelay = 0;
    double _callTimeDelay = 0;
    double _callTimeSpread = 0;
};

}  // namespace bingo
