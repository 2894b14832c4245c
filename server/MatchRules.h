#pragma once
#include "server/Services.h"

namespace bingo {

// Rules for all matches. A match stays open when the next one starts, on this device or another: its report
// may come late.

struct DealtMatch {
    BnMatchMetaDto Meta;
    BnMatchTuningDto Tuning;
};

void DefineMatchTables(Database& db);

// Returns whether the progress that the game sent is out of date, perhaps after a win, an entry or a purchase
// on another device. Refuse then: the player would start or buy something unwanted.
bool HasMovedOn(const Caller& user, std::int64_t progress);

// Returns whether the characters are rescued, distinct and not passive, and no more than the player's slots.
bool IsOwnTeam(Services& services, std::int64_t userId, const List<std::int64_t>& characterIds);

// Per player: the current match, and those whose reports are pending, perhaps for hours.
constexpr int MaxOpenMatches = 1 + 100;

// Stores the match with an id, seeds and the team's power plays. If there are too many open matches, the
// oldest are dropped.
DealtMatch OpenMatch(Services& services, std::int64_t userId, DealtMatch match,
                     const List<std::int64_t>& characterIds);

// Find an open match.
std::optional<DealtMatch> FindMatch(Services& services, std::int64_t userId, std::int64_t matchId);
std::optional<DealtMatch> FindLastMatch(Services& services, std::int64_t userId);

// Closes a match for its report. Refuses unless the match is open, and of the given type.
DealtMatch CloseMatch(Services& services, std::int64_t userId, BnMatchType type, std::int64_t matchId);

// Returns the report with the outcome and stars that follow from it; StarStart stays 0. Refuses a report that
// can't be of this match, but an early one is fine: headless games run faster.
BnMatchReportDto JudgeReport(const DealtMatch& match, const BnMatchReportDto* report);

// Estimates how many of the item a match contains. Players find fewer: all of them would take every square
// and every mystery ball.
double CountFinds(const DealtMatch& match, std::int64_t itemDefId);

// Pays a reward. The output has only the items that have changed, or the game would announce an old character
// or unlock again.
TxOutput PayReward(Services& services, std::int64_t userId, const ItemAmounts& reward);

}  // namespace bingo
