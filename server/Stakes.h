#pragma once
#include "server/Services.h"

// What a player has paid for a match or for bingos, which come to him only in the answer. His game takes
// those calls back that have got none. They are paid back, and no others: a match that he has left stays
// paid.
namespace bingo::Stakes {

// Nothing is kept of a call without a name. With an offer it is that of bingos in the match.
void Keep(Services& services, const Caller& user, const TxOutput& cost, std::int64_t matchId,
          std::int64_t offer = 0);

// He has had the match then, and if he has won, what he bought in it too: bingos are for sale to whoever
// can't win without them. Those of a lost one may still be missing, as it ends when no answer comes.
void OnReport(Services& services, std::int64_t userId, std::int64_t matchId, bool isWon);

}  // namespace bingo::Stakes
