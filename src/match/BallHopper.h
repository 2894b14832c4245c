#pragma once
#include <bitset>
#include <deque>
#include <optional>

#include "app/time/Timers.h"
#include "match/BallHopperStruct.h"
#include "match/BingoBall.h"
#include "match/BingoDefines.h"

namespace bingo {

class BingoGame;

// Decides which ball comes next, and when.
class BallHopper {
  public:
    explicit BallHopper(BingoGame& game) : _game(game) {}
    void InitGameplay(int ballBonusThreshold, double timeBetweenBalls);

    // Makes the match pull a ball when one is due.
    void Tick(double seconds);

    bool HasBalls() const { return _balls.GetBallCount() > 0; }
    int BallRemainingNumber() const { return BingoDefines::BallNumber - BallSequence; }  // uncalled numbers
    std::optional<BingoBall> PullBall();  // absent if the hopper is empty

    bool IsBallCalled(int ballValue) const { return IsBall(ballValue) && _pulledBallValues[ballValue]; }

    // Adds balls of a number, which makes it likelier to come next. Returns false if there is no such number,
    // or if it was already called.
    bool TryAddBallValue(int ballValue, int count);
    bool IsBallAdded(int ballValue) const { return IsBall(ballValue) && _addedBallValues[ballValue]; }

    // Queued balls come before random ones, unless their number has been called by then. A ballValue of 0 is
    // a random number.
    void EnqueuePresetBallBingo(int ballValue) { _presetBallQueue.push_back({.Value = ballValue}); }
    void EnqueuePresetBallBonus(int bonus, int quantity);

    // In seconds. To call a ball with the next tick, set TimeAfterBall to TimeBetweenBalls.
    double TimeBetweenBalls = 0;
    double TimeBetweenBallsMatch = 0;  // the room's own pace
    double TimeAfterBall = 0;

    int BallSequence = 0;             // balls called, without mystery balls
    int BallSequenceAll = 0;          // balls called, including mystery balls
    int DoubleMysteryBallChance = 0;  // percent chance of a second mystery ball, plus 1: 100 means 99 %

  private:
    struct BallRequest {
        int Value = 0;
        int Bonus = 0;
        int Quantity = 0;
    };
    std::optional<BingoBall> PullPresetBall();
    std::optional<BingoBall> PullMysteryBall();
    BingoBall PullAnyNumber();
    BingoBall PullNumber(int ballValue);
    static BingoBall MakeMysteryBall(int bonus, int quantity);

    BingoGame& _game;
    BallHopperStruct _balls;
    std::bitset<BingoDefines::BallNumber + 1> _pulledBallValues;
    std::bitset<BingoDefines::BallNumber + 1> _addedBallValues;
    Threshold _ballBonusThreshold;  // numbered balls until a mystery ball may come
    std::deque<BallRequest> _presetBallQueue;
};

}  // namespace bingo
