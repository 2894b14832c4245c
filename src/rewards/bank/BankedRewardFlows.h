#pragma once
#include <memory>

#include "foundation/Routine.h"

// These end when the bank's popup is closed, and at once when there is nothing to show.
namespace bingo {

struct BnBankedRewardAddResponse;

// Pays the bank out to a player who holds a token.
struct BingoFlowBankedRewardRedeem {
    Routine<> Do();
};

// Shows what a match has added.
struct BingoFlowBankedRewardAdd {
    std::shared_ptr<const BnBankedRewardAddResponse> AddResponse;

    Routine<> Do();
};

// On the way back to the map. The token is sold nowhere but in the popup, so that comes once in a run: after
// the first match that leaves the bank half full.
Routine<> ShowBankAfterMatch();

}  // namespace bingo
