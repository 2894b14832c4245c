#pragma once
#include "match/BingoSquare.h"

namespace bingo {

class BingoGame;

// The one set of rules by which squares are daubed, by whomever.
class DaubingTool {
  public:
    explicit DaubingTool(BingoGame& game) : _game(game) {}

    // A free daub counts whether the number was called or not. Any other wrong one is taken off by the next
    // daub.
    void Daub(BingoSquare& square, bool isFreeDaub, bool showVfx = true);
    void EnqueueDaub(BingoSquare& square, bool isFreeDaub);  // at the start of the next tick, for trees

    void AutoDaub(int ballValue);  // where the player has not daubed it
    void DaubSquaresCalled();
    void BingoAllCards();

  private:
    void CountDaub(BingoSquare& square, bool isFreeDaub, bool showVfx);

    BingoGame& _game;
};

}  // namespace bingo
