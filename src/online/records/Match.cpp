#include "online/records/Match.h"

#include "foundation/fields/Convert.h"
#include "foundation/fields/Fields.h"
#include "online/records/UserDto.h"

namespace bingo {

FIELDS(Stat, name, value)
FIELDS(CreateMatchResponse, matchId)
FIELDS(CreateMatchRequest, map, matchType, maxPlayers)
FIELDS(JoinMatchRequest, matchId)
FIELDS(SubmitMatchReportResponse, reportId)
FIELDS(SubmitMatchReportRequest, matchId, playerStats, meta, doNotCreateLeaderboardEntry)
FIELDS(SubmitMatchReportRequest::PlayerStat, outcome, userId, stats, GET(user_id))
FIELDS(MatchReportInfo, id, matchId, outcome, meta)
FIELDS(MatchReportResponse, userInfo, matchId, reportedOn, stats, meta)
FIELDS(GetMatchReportRequest, reportId)

List<Stat> Stat::FromDictionary(const Map<std::string, float>& valuesByName) {
    std::vector<Stat> stats;
    for (const auto& [name, value] : valuesByName)
        stats.push_back({name, value});
    return stats;
}

std::int64_t SubmitMatchReportRequest::PlayerStat::user_id() const {
    return FromText<std::int64_t>(userId).value_or(0);
}

}  // namespace bingo
