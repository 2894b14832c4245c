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

    // Lets the match pull a ball when it is time.
    void Tick(double seconds);

    bool HasBalls() const { return _balls.GetBallCount() > 0; }
    int BallRemainingNumber() const { return BingoDefines::BallNumber - BallSequence; }  // numbers to come
    std::optional<BingoBall> PullBall();  // none when it is empty

    bool IsBallCalled(int ballValue) const { return IsBall(ballValue) && _pulledBallValues[ballValue]; }

    // More balls of a number, until it is called. False when it has been.
    bool TryAddBallValue(int ballValue, int count);
    bool IsBallAdded(int ballValue) const { return IsBall(ballValue) && _addedBallValues[ballValue]; }

    // What comes next, before chance decides again. Value 0 is any number.
    void EnqueuePresetBallBingo(int ballValue) { _presetBallQueue.push_back({.Value = ballValue}); }
    void EnqueuePresetBallBonus(int bonus, int quantity);

    // Seconds. To call a ball at once, set TimeAfterBall to TimeBetweenBalls.
    double TimeBetweenBalls = 0;
    double TimeBetweenBallsMatch = 0;  // as the room has it
    double TimeAfterBall = 0;

    int BallSequence = 0;             // numbers called
    int BallSequenceAll = 0;          // with the mystery balls
    int DoubleMysteryBallChance = 0;  // that another mystery ball follows the first, in percent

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
    Threshold _ballBonusThreshold;  // numbers between two mystery balls
    std::deque<BallRequest> _presetBallQueue;
};

}  // namespace bingo
