#pragma once
#include "server/Services.h"

// What a player has paid for a match or for bingos, which come to him only in the answer. His game takes
// those calls back that have got none. They are paid back, and no others: a match that he has left stays
// paid.
namespace bingo::Stakes {

// Nothing is kept of a call without a name. The id is that of the match which it has opened, if any.
void Keep(Services& services, const Caller& user, const TxOutput& cost, std::int64_t matchId = 0);
void OnReport(Services& services, std::int64_t userId, std::int64_t matchId);  // so he has had it

}  // namespace bingo::Stakes
