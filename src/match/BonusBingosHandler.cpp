#include "match/BonusBingosHandler.h"

#include <algorithm>

#include "match/BingoGame.h"

namespace bingo {

void BonusBingosHandler::InitGameplay(const List<BnBonusBingoDto>& offers) {
    _offers = offers;
    _offerCount = 0;
    IsEnabled = true;
}

const BnBonusBingoDto* BonusBingosHandler::TakeOffer() {
    return _offerCount < std::ssize(_offers) ? &_offers[_offerCount++] : nullptr;
}

void BonusBingosHandler::ApplyBonusBingos() {
    const BnBonusBingoDto& offer = _offers.at(_offerCount - 1);
    const int balls = _game.Services.Config.QueryAsJson("Tuning_BonusBingo_Count", 2);
    BingoCounter& counter = _game.BingoGameStatsHandler.BingoCounter;
    // BingoOrder may be above the limit: the player's last call can have more bingos than were left.
    counter.SetLimit(std::max(counter.BingoLimit(), counter.BingoOrder()) + offer.Quantity);
    _game.OpponentActionManager.OffsetTimeActionDelay(balls * _game.BallHopper.TimeBetweenBallsMatch);
}

}  // namespace bingo
