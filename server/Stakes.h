#pragma once
#include "server/Services.h"

// What a player has paid for a match that is not reported yet. No request says that an answer has not reached
// him, but two things show it: he asks for another match without having left the game, or he asks what he
// owns, as a game does after a call that has failed.
namespace bingo::Stakes {

void DefineTables(Database& db);

// Of a match of the story. What he has paid for one that was never reported counts towards it.
TxOutput PayEntry(Services& services, std::int64_t userId, const List<ItemTxParamDto>& price);
TxOutput PayBingos(Services& services, std::int64_t userId, std::int64_t matchId, std::int64_t itemTxId);

void OnReport(Services& services, std::int64_t userId);     // of the story: he has had his match
void OnGameStart(Services& services, std::int64_t userId);  // who has run out of a match loses its price
void OnSync(Services& services, std::int64_t userId);       // but not now, and his last bingos are paid back

}  // namespace bingo::Stakes
