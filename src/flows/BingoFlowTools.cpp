#include "flows/BingoFlowTools.h"

#include <algorithm>

#include "app/WorldStateKeys.h"
#include "match/BingoGame.h"

namespace bingo::BingoFlowTools {

void SetGameState(const std::string& state) {
    BingoService::WorldState->InsertEntry(WorldStateKeys::GAMESTATE_ACTUAL, state);
    BingoService::EventBus->Send(OnGameStateChanged{state});
}

void GetGameStatistics() {
    const BingoGame& game = *BingoService::Game;
    const auto isAsItShouldBe = [&](const BingoSquare& square) {
        return square.HasStatesAny(BingoSquareState::DaubedFree | BingoSquareState::DaubedFlipper) ||
               square.HasStatesAny(BingoSquareState::DaubedUser) ==
                   game.BallHopper.IsBallCalled(square.GetValue());
    };
    const bool isPerfect = std::ranges::all_of(
        game.Cards, [&](const BingoCard& card) { return std::ranges::all_of(card.Squares, isAsItShouldBe); });
    if (isPerfect)
        game.SendRequirement(BnRequirementType::PerfectDaub, 1);
}

}  // namespace bingo::BingoFlowTools
