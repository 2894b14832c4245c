#pragma once
#include "foundation/containers/PriorityQueue.h"
#include "match/ActionCreators.h"

namespace bingo {

class BingoGame;

// Lets the opponents who have a bingo call it, a moment after their ball.
class OpponentActionManager {
  public:
    explicit OpponentActionManager(BingoGame& game) : _game(game) {}
    void Init(IActionCreator& actionCreator);  // which must outlast the match

    void PrepareActionsOnBall(bool isCallable);  // mystery balls bring no bingo
    void Tick();

    bool HasPending() const { return _actionQueue.Count() > 0; }
    void OffsetTimeActionDelay(double seconds) { _timeActionDelay += seconds; }  // of all calls to come
    void ClearActions() { _actionQueue.Clear(); }

  private:
    BingoGame& _game;
    IActionCreator* _actionCreator = nullptr;
    std::vector<const ISocialUser*> _actionList;           // of the latest ball
    PriorityQueue<const ISocialUser*> _actionQueue{1024};  // by the time of the match
    double _ballSequenceTime = 0;
    double _timeActionDelay = 0;
    double _callTimeDelay = 0;
    double _callTimeSpread = 0;
};

}  // namespace bingo
