#pragma once
#include <vector>

#include "foundation/Random.h"
#include "match/Distribution.h"
#include "match/OpponentsManager.h"

namespace bingo {

struct BnMatchTuningDto;

// Decides how many opponents have a bingo with each number.
class IActionCreator {
  public:
    virtual ~IActionCreator() = default;

    // Appends those who call after that many numbers, from 1.
    virtual void CreateActions(int ballSequence, std::vector<const ISocialUser*>& pending) = 0;
};

// As many as other players had in this room. All of it is drawn before the first ball.
class DistributionActionCreator : public IActionCreator {
  public:
    explicit DistributionActionCreator(OpponentsManager& opponents) : _opponents(opponents) {}
    void Init(const BnMatchTuningDto& tuning, IRandom& random);
    void CreateActions(int ballSequence, std::vector<const ISocialUser*>& pending) override;

    int BingoLimit = 1;  // what the room has for all, the player too

  private:
    OpponentsManager& _opponents;
    Distribution _distributionBingo;
    Distribution _distributionObjective;
    std::vector<int> _calls;  // after each number
};

// By mere chance, for trying out a room of which nothing is known. A match with it does not repeat.
class RandomActionCreator : public IActionCreator {
  public:
    // Fewer than maxPerBall after each number from minBallCall to maxBallCall.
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
