#pragma once
#include "online/records/BnMatch.h"

namespace bingo {

class BingoGame;

// Bingos for sale when the room has none left before the player has won. Each offer is made at most once in a
// match.
class BonusBingosHandler {
  public:
    explicit BonusBingosHandler(BingoGame& game) : _game(game) {}
    void InitGameplay(const List<BnBonusBingoDto>& offers);

    bool IsEnabled = false;  // false once the player quits
    bool IsBonusBingoAvailable() const { return IsEnabled && _offerCount < std::ssize(_offers); }
    const BnBonusBingoDto* TakeOffer();                // the next offer; null after the last
    int PurchaseCount() const { return _offerCount; }  // includes declined offers

    void ApplyBonusBingos();  // adds the bingos of the last offer taken, and delays the opponents' calls

  private:
    BingoGame& _game;
    List<BnBonusBingoDto> _offers;
    int _offerCount = 0;
};

}  // namespace bingo
