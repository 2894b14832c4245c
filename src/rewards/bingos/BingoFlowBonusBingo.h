#pragma once
#include "online/records/BnMatch.h"
#include "rewards/bingos/PopupBonusBingo.h"

namespace bingo {

class BingoGame;

// Offers the match's next bonus bingos, and ends when they are bought or declined, or after an error. The
// caller must not tick the match meanwhile, and checks afterwards whether there are bingos again.
class BingoFlowBonusBingo {
  public:
    explicit BingoFlowBonusBingo(BingoGame& game) : _game(game) {}

    static bool IsDue(const BingoGame& game);  // balls and an offer are left, but no bingos and no win yet
    Routine<> Do();

  private:
    Routine<> Purchase();
    Routine<bool> RequestPurchase();  // false if the request fails
    Routine<> EndWithError(std::string messageKey);

    BingoGame& _game;
    BnBonusBingoDto _offer;
    int _cost = 0;  // in diamonds
    Ref<PopupBonusBingo> _popup;
};

}  // namespace bingo
