#pragma once
#include "foundation/Listening.h"
#include "match/BingoGame.h"
#include "match/BingoRoomStatistics.h"

namespace bingo {

// Counts what happens in the matches of a room, by the number of balls. Listens while it exists.
class BingoTuningStatistics {
  public:
    explicit BingoTuningStatistics(const BingoGame& game);

    void HandleGameEnd();  // call it after each match
    void Save(const std::string& fileName) const;

    BingoRoomStatistics Room{BingoDefines::BallNumber};

  private:
    void Notify(std::string_view key, int count);
    void HandleBingoCalled(const OnBingoCalled& call);
    void HandleStarChanged(const OnStarChanged& change);
    void HandleScoreChanged(const OnScoreChanged& change);

    const BingoGame& _game;
    Listening _listening;
};

}  // namespace bingo
