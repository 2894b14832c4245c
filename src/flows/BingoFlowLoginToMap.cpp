#include "flows/BingoFlowLoginToMap.h"

#include "flows/BingoFlowTools.h"
#include "store/BingoFlowRedeemToken.h"

namespace bingo {

// A line for each thing that can be due, in their order. Each ends when its popups are closed.
Routine<> BingoFlowLoginToMap::Do() {
    if (!co_await BingoFlowTools::ShowMap())
        co_return;
    co_await BingoFlowRedeemToken().Do();
}

Routine<> BingoFlowDoMap::Do() {
    if (co_await BingoFlowTools::LoadMap())
        BingoFlowTools::Start(BingoFlowLoginToMap());
}

}  // namespace bingo
