#include "online/records/Leaderboard.h"

#include "foundation/fields/Fields.h"
#include "online/records/Match.h"
#include "online/records/UserDto.h"

namespace bingo {

FIELDS(LeaderboardEntry, userInfo, reportInfo, statValue)
FIELDS(Leaderboard, id, matchType, statName, myEntry, entries)
FIELDS(LeaderboardStatEntryView, name, value)
FIELDS(LeaderboardsByMapResponse, map, leaderboards)
FIELDS(GetLeaderboardsByMapRequest, mapName, matchType, userIds, reportMetaKeys, viewName, viewValue,
       startRank, limit)
FIELDS(GetLeaderboardsByMapNearMeRequest, leaderboardDefId, mapName, viewName, limit, reportMetaKeys)
FIELDS(UserLeaderboardsResponse, mapsPlayed)
FIELDS(UserLeaderboardsResponse::MapPlayed, map, leaderboards)
FIELDS(GetUserLeaderboardsRequest, userId, matchType, maps, reportMetaKeys)

}  // namespace bingo
