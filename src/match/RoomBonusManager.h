#pragma once
#include <optional>
#include <vector>

#include "foundation/Random.h"
#include "match/BingoSquare.h"
#include "match/RoomBonus.h"

namespace bingo {

class BingoCard;
class BingoGame;
struct BingoBall;
struct BnMatchTuningDto;

// The bonuses of a room: which squares and mystery balls have one, and what it does.
class RoomBonusManager {
  public:
    struct Roll {
        int Chance = 0;  // a weight
        int Bonus = RoomBonus::NONE;
        int Quantity = 0;
    };

    explicit RoomBonusManager(BingoGame& game) : _game(game) {}
    void InitGameplay(const BnMatchTuningDto& tuning);

    bool BonusBallsEnabled = true;
    std::optional<Roll> TryMysteryBall(IRandom& random, bool forceBonus) const;
    void ActivateMysteryBall(const BingoBall& ball);

    void PopulateBonus(BingoCard& card, IRandom& random) const;  // draws for each square that isn't free
    void CollectSquareBonus(BingoSquare& square);

  private:
    // Weighted rows. Some may be without a bonus.
    class Table {
      public:
        void Clear();
        void Add(const Roll& row, int share);  // share: what the row adds to the range of Draw
        Roll Draw(IRandom& random, bool forceBonus) const;

      private:
        std::vector<Roll> _rows;
        int _chanceTotal = 0;
        int _chanceBonusTotal = 0;
    };
    void LaunchFlycons(const BingoBall& ball);
    void Apply(BingoSquare& square, const BingoSquareBonus& bonus, const RoomBonusKind& kind);
    void Show(const BingoSquare& square, const BingoSquareBonus& bonus, const RoomBonusKind& kind);

    BingoGame& _game;
    Table _balls;
    Table _squares;
};

}  // namespace bingo
