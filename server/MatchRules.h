#pragma once
#include "server/Services.h"

namespace bingo {

// What holds for every match, in the story or elsewhere. One stays open until it is reported or paid back:
// its report may come late, while he plays the next one on this device or on another.

struct DealtMatch {
    BnMatchMetaDto Meta;
    BnMatchTuningDto Tuning;
};

void DefineMatchTables(Database& db);

// His game hasn't heard of his last win, his last entry to an event or a thing that he has got, perhaps since
// that was on another device: he would pay for what he doesn't want.
bool HasMovedOn(const Caller& user, std::int64_t progress);

// Distinct characters that he has rescued, none of them passive, and no more than he has slots.
bool IsOwnTeam(Services& services, std::int64_t userId, const List<std::int64_t>& characterIds);

constexpr int MostOpenMatches = 1 + 100;  // of a player: the reports of some hours may still be on their way

// Gives the match its id, its seeds and the team's power plays, and keeps it. Of those that were never
// reported, the oldest make room.
DealtMatch OpenMatch(Services& services, std::int64_t userId, DealtMatch match,
                     const List<std::int64_t>& characterIds);

// Of those that are open.
std::optional<DealtMatch> FindMatch(Services& services, std::int64_t userId, std::int64_t matchId);
std::optional<DealtMatch> FindLastMatch(Services& services, std::int64_t userId);

// For its report. Refuses unless he has an open match of that type and id.
DealtMatch CloseMatch(Services& services, std::int64_t userId, BnMatchType type, std::int64_t matchId);

// The report with the outcome and the stars that follow from it, but no StarStart. Refuses one that can't be
// of this match. How long it took proves nothing: a game without a window is faster than life.
BnMatchReportDto JudgeReport(const DealtMatch& match, const BnMatchReportDto* report);

// How many of the item lie in the match, as chance has it on average. Nobody gets all of them: that would
// take each square and each mystery ball.
double CountFinds(const DealtMatch& match, std::int64_t itemDefId);

// Its output lists only what has changed: the game announces all that it finds there.
TxOutput PayReward(Services& services, std::int64_t userId, const ItemAmounts& reward);

}  // namespace bingo
