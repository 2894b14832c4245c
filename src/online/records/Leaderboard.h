#pragma once
#include "online/request/Route.h"

namespace bingo {

struct MatchReportInfo;
struct UserInfo;

struct LeaderboardEntry {
    std::shared_ptr<UserInfo> userInfo;
    std::shared_ptr<MatchReportInfo> reportInfo;
    float statValue = 0;
};
struct Leaderboard {
    std::int64_t id = 0;
    Text matchType;
    Text statName;  // by which it ranks
    std::shared_ptr<LeaderboardEntry> myEntry;
    List<LeaderboardEntry> entries;
};
struct LeaderboardStatEntryView {
    Text name;
    Text value;
};

struct LeaderboardsByMapResponse {
    Text map;
    List<Leaderboard> leaderboards;
};
struct GetLeaderboardsByMapRequest {
    using Route = Get<"/maps/{mapName}/leaderboards", LeaderboardsByMapResponse, Access::Optional>;
    Text mapName;
    Text matchType;
    List<Text> userIds;         // absent: of all players, but our server then lists nobody
    List<Text> reportMetaKeys;  // to be sent with each entry
    Text viewName;
    Text viewValue;
    std::int32_t startRank = 0;
    std::int32_t limit = 0;
};
struct GetLeaderboardsByMapNearMeRequest {
    using Route = Post<"/maps/{mapName}/leaderboardsNearMe", LeaderboardsByMapResponse>;
    Text leaderboardDefId;
    Text mapName;
    Text viewName;
    std::int32_t limit = 0;
    List<Text> reportMetaKeys;
};

struct UserLeaderboardsResponse {
    struct MapPlayed {
        Text map;
        List<Leaderboard> leaderboards;
    };
    List<MapPlayed> mapsPlayed;
};
struct GetUserLeaderboardsRequest {
    using Route = Get<"/users/{userId}/leaderboards", UserLeaderboardsResponse, Access::Open>;
    Text userId;
    Text matchType;
    List<Text> maps;
    List<Text> reportMetaKeys;
};

}  // namespace bingo
