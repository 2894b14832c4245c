#pragma once
#include "online/records/BnMatch.h"
#include "rewards/bingos/PopupBonusBingo.h"

namespace bingo {

class BingoGame;

// Makes the match's next offer of bingos, and ends when it is bought or declined. Whoever runs it doesn't
// tick the match meanwhile, and looks afterwards whether there are bingos again.
class BingoFlowBonusBingo {
  public:
    explicit BingoFlowBonusBingo(BingoGame& game) : _game(game) {}

    static bool IsDue(const BingoGame& game);  // it has balls but no bingos, and he has not won yet
    Routine<> Do();

  private:
    Routine<> Purchase();
    Routine<bool> AskServices();  // false when no answer has come
    Routine<> EndWithError(std::string messageKey);

    BingoGame& _game;
    BnBonusBingoDto _offer;
    int _cost = 0;  // in diamonds
    Ref<PopupBonusBingo> _popup;
};

}  // namespace bingo
