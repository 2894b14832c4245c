#pragma once
#include "server/Services.h"

namespace bingo {

// What holds for every match, in the story or elsewhere. A player has one open match at most.

struct DealtMatch {
    BnMatchMetaDto Meta;
    BnMatchTuningDto Tuning;
};

void DefineMatchTables(Database& db);

// Distinct characters that he has rescued, none of them passive, and no more than he has slots.
bool IsOwnTeam(Services& services, std::int64_t userId, const List<std::int64_t>& characterIds);

// Gives the match its id, its seeds and the team's power plays, and keeps it. One that was never reported is
// dropped.
DealtMatch OpenMatch(Services& services, std::int64_t userId, DealtMatch match,
                     const List<std::int64_t>& characterIds);

std::optional<DealtMatch> FindOpenMatch(Services& services, std::int64_t userId);

// Ends his open match. Refuses when he has none of that type, or, if an id is given, another one.
DealtMatch CloseMatch(Services& services, std::int64_t userId, BnMatchType type,
                      std::optional<std::int64_t> matchId);

// The report with the outcome and the stars that follow from it, but no StarStart. Refuses one that can't be
// of this match. How long it took proves nothing: a game without a window is faster than life.
BnMatchReportDto JudgeReport(const DealtMatch& match, const BnMatchReportDto* report);

// Its output lists only what has changed: the game announces all that it finds there.
TxOutput PayReward(Services& services, std::int64_t userId, const ItemAmounts& reward);

}  // namespace bingo
