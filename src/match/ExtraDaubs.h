#pragma once
#include <vector>

namespace bingo {

class BingoGame;
class BingoSquare;

// After a match that was won with bingos to spare: each of them is taken for the chance of a free daub.
class ExtraDaubs {
  public:
    explicit ExtraDaubs(BingoGame& game);

    bool HasNext() const { return _bingosLeft > 0 && !_squares.empty(); }
    bool RollNext();  // true when a daub flies

  private:
    BingoGame& _game;
    int _bingosLeft;
    int _chance;                         // in percent
    std::vector<BingoSquare*> _squares;  // the next one last
};

}  // namespace bingo
