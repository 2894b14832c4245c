#pragma once
#include "match/BingoSquare.h"

namespace bingo {

class BingoGame;

// The rules of daubing, the same for the player, trees and flying icons.
class DaubingTool {
  public:
    explicit DaubingTool(BingoGame& game) : _game(game) {}

    // Daubs a square. A free daub counts even if the number wasn't called. A wrong daub is removed by the
    // next ordinary daub on its square.
    void Daub(BingoSquare& square, bool isFreeDaub, bool showVfx = true);
    void EnqueueDaub(BingoSquare& square, bool isFreeDaub);  // at the start of the next tick, for trees

    // Daubs the number on all cards, except where it is already daubed, even wrongly.
    void AutoDaub(int ballValue);
    void DaubSquaresCalled();
    void BingoAllCards();

  private:
    void CountDaub(BingoSquare& square, bool isFreeDaub, bool showVfx);

    BingoGame& _game;
};

}  // namespace bingo
