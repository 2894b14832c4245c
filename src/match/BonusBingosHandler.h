#pragma once
#include "online/records/BnMatch.h"

namespace bingo {

class BingoGame;

// Bingos for sale when the room has none left and the player needs more. Each offer is made once in a match.
class BonusBingosHandler {
  public:
    explicit BonusBingosHandler(BingoGame& game) : _game(game) {}
    void InitGameplay(const List<BnBonusBingoDto>& offers);

    bool IsEnabled = false;  // until the player quits
    bool IsBonusBingoAvailable() const { return IsEnabled && _offerCount < std::ssize(_offers); }
    const BnBonusBingoDto* TakeOffer();                // the next one, null after the last
    int PurchaseCount() const { return _offerCount; }  // counts those that were declined, too

    void ApplyBonusBingos();  // of the offer taken last; the opponents hold back for a while

  private:
    BingoGame& _game;
    List<BnBonusBingoDto> _offers;
    int _offerCount = 0;
};

}  // namespace bingo
