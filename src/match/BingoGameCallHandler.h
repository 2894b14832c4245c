#pragma once
#include "app/ISocialUser.h"
#include "match/BingoCard.h"

namespace bingo {

class BingoGame;

// Judges calls of bingo.
class BingoGameCallHandler {
  public:
    explicit BingoGameCallHandler(BingoGame& game) : _game(game) {}

    // Called for the player, by himself (isUser) or by a tree. What is not applied scores, but takes none of
    // the room's bingos and is not announced.
    void OnBingoCallUser(BingoCard& card, bool isUser, bool isApplied);

    void OnBingoCallOpponent(const ISocialUser& socialUser);

  private:
    void Announce(const BingoCallReport& report, int comboCountBefore);

    BingoGame& _game;
};

}  // namespace bingo
