#pragma once
#include <memory>

#include "foundation/Routine.h"

// Each flow ends when the bank's popup closes, or at once if there is nothing to show.
namespace bingo {

struct BnBankedRewardAddResponse;

// Pays the bank out to a player who holds a token.
struct BingoFlowBankedRewardRedeem {
    Routine<> Do();
};

// Shows what a match has added to the bank.
struct BingoFlowBankedRewardAdd {
    std::shared_ptr<const BnBankedRewardAddResponse> AddResponse;

    Routine<> Do();
};

// Runs on the map after a match of the story. Shows the bank once per login, when it is at least half full:
// the token is sold only in that popup.
Routine<> ShowBankAfterMatch();

}  // namespace bingo
