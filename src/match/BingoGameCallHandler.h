#pragma once
#include "app/ISocialUser.h"
#include "match/BingoCard.h"

namespace bingo {

class BingoGame;

// Judges calls of bingo by the player and by opponents.
class BingoGameCallHandler {
  public:
    explicit BingoGameCallHandler(BingoGame& game) : _game(game) {}

    // Handles a call for the player, made by a tap (isUser), a tree or an extra daub. If isApplied is false,
    // as for extra daubs, it scores, but takes none of the room's bingos and isn't announced.
    void OnBingoCallUser(BingoCard& card, bool isUser, bool isApplied);

    void OnBingoCallOpponent(const ISocialUser& socialUser);

  private:
    void Announce(const BingoCallReport& report, int comboCountBefore);

    BingoGame& _game;
};

}  // namespace bingo
