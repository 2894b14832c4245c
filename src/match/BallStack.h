#pragma once
#include <vector>

namespace bingo {

class BingoGame;
struct BingoBall;

// The row of the latest balls, newest first.
class BallStack {
  public:
    static constexpr int Positions = 6;
    explicit BallStack(BingoGame& game) : _game(game) {}

    void Init() { _pulls.clear(); }
    void Insert(const BingoBall& ball);
    void MoveBalls();                    // each to its place; kicks out the seventh
    void Remove(const BingoBall& ball);  // its place stays empty until the next move

  private:
    BingoGame& _game;
    std::vector<int> _pulls;
};

}  // namespace bingo
