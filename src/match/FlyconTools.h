#pragma once
#include <vector>

#include "match/BingoSquare.h"

namespace bingo {

class BingoGame;

// Launches flycons: flying icons that bring something to a square.
class FlyconTools {
  public:
    explicit FlyconTools(BingoGame& game) : _game(game) {}

    // Brings a free daub, unless the square can't be daubed any more on landing.
    void CreateFlyconDaub(MatchPlace from, BingoSquare& to, double seconds = 1);
    void CreateFlyconExtraDaub(MatchPlace from, BingoSquare& to);  // also calls bingo
    // Brings a bonus, unless the square has one by then.
    void CreateFlyconBonus(MatchPlace from, BingoSquare& to, BingoSquareBonus bonus, double seconds = 1);

    // Possible targets: random squares with none of the given states.
    static constexpr int ExcludeForDaub = BingoSquareState::CombinedUndaubable;
    static constexpr int ExcludeForBonus =
        BingoSquareState::CombinedCounted | BingoSquareState::HasBingo | BingoSquareState::HasBonus;
    std::vector<BingoSquare*> GetSquareList(int excludeStates, int perCard);  // only numbers not called yet
    std::vector<BingoSquare*> GetSquareListTotal(int excludeStates, int total);

  private:
    void ShowDaub(MatchPlace from, const BingoSquare& to, double seconds);
    bool LandDaub(BingoSquare& square, const char* audioId);
    void LandBonus(BingoSquare& square, const BingoSquareBonus& bonus);
    void Refuse(const BingoSquare& square);

    BingoGame& _game;
};

}  // namespace bingo
