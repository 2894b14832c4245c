#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "match/BingoCard.h"

namespace bingo {

class BingoGame;

// The bingos called by the player and the opponents, and how many the room has. A call by the player can
// exceed the limit.
class BingoCounter {
  public:
    explicit BingoCounter(BingoGame& game) : _game(game) {}
    void InitGameplay(int bingoLimit);

    int BingoOrder() const { return _bingoOrder; }  // called so far; the place of the next one, from 0
    int BingoLimit() const { return _bingoLimit; }
    int NumberRemaining() const { return ToInt(std::int64_t(_bingoLimit) - _bingoOrder); }
    bool HasRemaining() const { return _bingoLimit > _bingoOrder; }

    void SetOrder(int value);
    void SetLimit(int value);
    void OffsetBingoLimit(int value) { SetLimit(ToInt(std::int64_t(_bingoLimit) + value)); }

  private:
    BingoGame& _game;
    int _bingoOrder = 0;
    int _bingoLimit = 0;
};

// The numbers of a match: score, bingos and stars.
class BingoGameStatsHandler {
  public:
    explicit BingoGameStatsHandler(BingoGame& game) : BingoCounter(game), _game(game) {}
    void InitGameplay(int bingoLimit, std::int64_t starsHeld);

    int ScoreTotal() const { return _scoreTotal; }
    void AddScore(int score);
    void AddScoreDaub();
    void ApplyBingoScore(BingoCallReport& report);  // sets and adds report.Score, which depends on BingoOrder

    int GetStar(int score) const;                                      // stars for a score
    std::int64_t GetStarEarnedPrevious() const { return _starsHeld; }  // before this match
    int GetStarEarnedCurrent() const { return _starsEarned; }          // in this match

    bingo::BingoCounter BingoCounter;

    // Multipliers that power plays can change.
    double ScoreModifier = 1;       // for daubs
    double ScoreComboModifier = 1;  // for combos

  private:
    double GetBingoScore(int bingoPosition) const;

    BingoGame& _game;
    int _scoreTotal = 0;
    std::int64_t _starsHeld = 0;
    int _starsEarned = 0;
    std::array<double, BingoDefines::FullCardComboCount + 1> _comboMultipliers{};
};

}  // namespace bingo
