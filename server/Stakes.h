#pragma once
#include "server/Services.h"

// Payments for matches and bingos, which arrive only in the response. If the response is lost, the game takes
// the request back, and the payment is refunded. A match that the player has left isn't refunded.
namespace bingo::Stakes {

// Keeps a payment that may have to be refunded, unless the request has no name. `offer` is the id of bought
// bingos, or 0 if the payment was for the match itself.
void Keep(Services& services, const Caller& user, const TxOutput& cost, std::int64_t matchId,
          std::int64_t offer = 0);

// Ends the refunds of a reported match. Bingos stay refundable after a defeat, as their response may be lost.
// A win proves that they arrived: only players who can't win without them can buy them.
void OnReport(Services& services, std::int64_t userId, std::int64_t matchId, bool isWon);

}  // namespace bingo::Stakes
