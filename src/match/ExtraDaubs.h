#pragma once
#include <vector>

namespace bingo {

class BingoGame;
class BingoSquare;

// Free daubs after a won match. Bingos left over are exchanged for chances to win a daub.
class ExtraDaubs {
  public:
    explicit ExtraDaubs(BingoGame& game);

    bool HasNext() const { return _bingosLeft > 0 && !_squares.empty(); }
    bool RollNext();  // true if it won a daub

  private:
    BingoGame& _game;
    int _bingosLeft;
    int _chance;                         // in percent, plus 1: 100 means 99 %
    std::vector<BingoSquare*> _squares;  // targets, the next one last
};

}  // namespace bingo
