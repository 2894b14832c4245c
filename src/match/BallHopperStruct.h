#pragma once
#include <vector>

namespace bingo {

// The balls that are still to be drawn. Where each lies decides what a draw brings, so the order in which
// places are filled again is part of the rules.
class BallHopperStruct {
  public:
    void Init();  // one ball of each number
    int GetBallCount() const { return static_cast<int>(_ballAt.size()); }
    int GetValueAt(int position) const { return _balls[_ballAt[position]].Value; }

    void AddValue(int ballValue);
    void RemoveValue(int ballValue);  // all its balls

  private:
    struct Ball {
        int Value;
        int Position;
    };
    void RemoveBall(int ball);

    std::vector<Ball> _balls;  // the first of each number, then those that were added
    std::vector<int> _ballAt;  // by position, the index in _balls
};

}  // namespace bingo
