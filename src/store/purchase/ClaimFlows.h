#pragma once
#include "foundation/Routine.h"

namespace bingo {

struct AdvertView;

// Brings the word of the stand-in for adverts to the game's own server, as a network would to the services.
Routine<> AnnounceAdvertView(AdvertView view);

enum class EscrowClaimResult { Escrow_Claim_Success, Escrow_Claim_Failed, Escrow_Unclaimed };

// Fetches what a watched advert has paid. The services may hear of it late, so it asks more than once.
//
//     BingoFlowEscrowClaim claim;
//     co_await claim.Do();
//     if (claim.Result == EscrowClaimResult::Escrow_Claim_Success)
struct BingoFlowEscrowClaim {
    Routine<> Do();

    EscrowClaimResult Result = EscrowClaimResult::Escrow_Unclaimed;
    int RewardCount = 0;
};

// Offers the reward for moving over from an earlier game to a player who hasn't had it.
struct BingoFlowClaimMigration {
    Routine<> Do();
};

}  // namespace bingo
