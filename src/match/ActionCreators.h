#pragma once
#include <vector>

#include "foundation/Random.h"
#include "match/Distribution.h"
#include "match/OpponentsManager.h"

namespace bingo {

struct BnMatchTuningDto;

// Decides how many opponents call bingo after each ball.
class IActionCreator {
  public:
    virtual ~IActionCreator() = default;

    // Appends the opponents who call bingo after the given ball, from 1.
    virtual void CreateActions(int ballSequence, std::vector<const ISocialUser*>& pending) = 0;
};

// Calls that follow the recorded results of the room. Their number after each ball is drawn in advance.
class DistributionActionCreator : public IActionCreator {
  public:
    explicit DistributionActionCreator(OpponentsManager& opponents) : _opponents(opponents) {}
    void Init(const BnMatchTuningDto& tuning, IRandom& random);
    void CreateActions(int ballSequence, std::vector<const ISocialUser*>& pending) override;

    int BingoLimit = 1;  // bingos of the room, for the player and the opponents

  private:
    OpponentsManager& _opponents;
    Distribution _distributionBingo;
    Distribution _distributionObjective;
    std::vector<int> _calls;  // number of calls after each ball
};

// Random calls, used only by tests. They don't depend on the match's seeds.
class RandomActionCreator : public IActionCreator {
  public:
    // After each ball from minBallCall to maxBallCall, 0 to maxPerBall - 1 opponents call.
    RandomActionCreator(OpponentsManager& opponents, int minBallCall, int maxBallCall, int maxPerBall)
        : _opponents(opponents),
          _minBallCall(minBallCall),
          _maxBallCall(maxBallCall),
          _maxPerBall(maxPerBall) {}
    void CreateActions(int ballSequence, std::vector<const ISocialUser*>& pending) override;

  private:
    OpponentsManager& _opponents;
    int _minBallCall;
    int _maxBallCall;
    int _maxPerBall;
};

}  // namespace bingo
