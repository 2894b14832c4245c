#include "flows/GameNavigation.h"

#include "flows/BingoFlowGameplayStart.h"
#include "flows/BingoFlowHome.h"
#include "ui/FlowTools.h"

namespace bingo {

void GameNavigation::GoHome() {
    BingoFlowTools::Start(BingoFlowHome());
}

void GameNavigation::PlayMatch(const MatchConfig& config) {
    BingoFlowTools::Start(BingoFlowGameplayStart(config));
}

}  // namespace bingo
