#pragma once
#include <vector>

namespace bingo {

// The balls still to be drawn. A draw picks a random position, so how gaps are filled decides which ball
// comes, and is part of the rules.
class BallHopperStruct {
  public:
    void Init();  // one ball of each number
    int GetBallCount() const { return static_cast<int>(_ballAt.size()); }
    int GetValueAt(int position) const { return _balls[_ballAt[position]].Value; }

    void AddValue(int ballValue);
    void RemoveValue(int ballValue);  // all balls of the number

  private:
    struct Ball {
        int Value;
        int Position;
    };
    void RemoveBall(int ball);

    std::vector<Ball> _balls;  // one of each number, then the added balls
    std::vector<int> _ballAt;  // indices into _balls, by position
};

}  // namespace bingo
