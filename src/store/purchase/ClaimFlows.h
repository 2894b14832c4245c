#pragma once
#include "foundation/Routine.h"

namespace bingo {

struct AdvertView;

// Reports a view from the advert stand-in to the services, as a real advert network would.
Routine<> AnnounceAdvertView(AdvertView view);

enum class EscrowClaimResult { Escrow_Claim_Success, Escrow_Claim_Failed, Escrow_Unclaimed };

// Claims the reward of a watched advert. The services may learn of the view late, so it retries.
// After a failure, the reward comes once the services respond and the map is idle.
//
//     BingoFlowEscrowClaim claim;
//     co_await claim.Do();
//     if (claim.Result == EscrowClaimResult::Escrow_Claim_Success)
struct BingoFlowEscrowClaim {
    Routine<> Do();

    EscrowClaimResult Result = EscrowClaimResult::Escrow_Unclaimed;
    int RewardCount = 0;
};

// Offers the reward for migrating from an earlier game, unless the player has had it. Unused.
struct BingoFlowClaimMigration {
    Routine<> Do();
};

}  // namespace bingo
