#include "match/ExtraDaubs.h"

#include <fmt/format.h>

#include <algorithm>

#include "match/BingoGame.h"

namespace bingo {

ExtraDaubs::ExtraDaubs(BingoGame& game)
    : _game(game),
      _bingosLeft(game.BingoGameStatsHandler.BingoCounter.NumberRemaining()),
      _chance(
          game.Services.Config.QueryAsJson(fmt::format("Tuning_ChanceExtraDaub_{}", game.Cards.size()), 100)),
      _squares(game.FlyconTools.GetSquareListTotal(FlyconTools::ExcludeForDaub, _bingosLeft)) {
    Shuffle(_squares, game.GameRandom);
    std::ranges::reverse(_squares);
}

bool ExtraDaubs::RollNext() {
    BingoCounter& counter = _game.BingoGameStatsHandler.BingoCounter;
    --_bingosLeft;
    counter.SetOrder(counter.BingoOrder() + 1);
    if (_game.GameRandom.Range(1, 101) >= _chance)
        return false;
    _game.FlyconTools.CreateFlyconExtraDaub({MatchPlace::BingosLeft}, *_squares.back());
    _squares.pop_back();
    return true;
}

}  // namespace bingo
