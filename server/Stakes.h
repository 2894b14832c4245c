#pragma once
#include "server/Services.h"

// What a player has paid for a match or for bingos, which come to him only in the answer. His game names each
// such call, and tells with a sync which have got no answer. Those are paid back, and no others: a match that
// he has left, or whose report was lost, stays paid.
namespace bingo::Stakes {

void DefineTables(Database& db);

// Nothing is kept of a call without a name. The id is that of the match which it has opened, if any.
void Keep(Services& services, const Caller& user, const TxOutput& cost, std::int64_t matchId = 0);
void OnReport(Services& services, std::int64_t userId, std::int64_t matchId);  // so he has had it

// Once. A match that is paid back can't be reported.
void PayBack(Services& services, std::int64_t userId, const Text& callName);

}  // namespace bingo::Stakes
