#pragma once
#include "online/records/MatchOutcome.h"
#include "online/request/Route.h"

namespace bingo {

struct UserInfo;

// Matches of any game. For bingo see BnMatch.h.

struct Stat {
    Text name;
    float value = 0;

    static List<Stat> FromDictionary(const Map<std::string, float>& valuesByName);
};

struct CreateMatchResponse {
    Text matchId;
};
struct CreateMatchRequest {
    using Route = Post<"/matches", CreateMatchResponse>;
    Text map;
    Text matchType;
    std::int32_t maxPlayers = 0;
};
struct JoinMatchRequest {
    using Route = Post<"/matches/{matchId}/join", NoResponse>;
    Text matchId;
};

struct SubmitMatchReportResponse {
    Text reportId;
};
struct SubmitMatchReportRequest {
    using Route = Post<"/matches/{matchId}/report", NoResponse>;
    struct PlayerStat {
        MatchOutcome outcome = MatchOutcome::None;
        Text userId;
        List<Stat> stats;
        std::int64_t user_id() const;  // userId as a number, or 0
    };
    Text matchId;
    List<PlayerStat> playerStats;
    Map<std::string, Text> meta;
    bool doNotCreateLeaderboardEntry = false;
};

struct MatchReportInfo {
    Text id;
    Text matchId;
    MatchOutcome outcome = MatchOutcome::None;
    Map<std::string, Text> meta;
};
struct MatchReportResponse {
    std::shared_ptr<UserInfo> userInfo;
    Text matchId;
    Date reportedOn;
    List<Stat> stats;
    Map<std::string, Text> meta;
};
struct GetMatchReportRequest {
    using Route = Get<"/reports/{reportId}", MatchReportResponse, Access::Open>;
    Text reportId;
};

}  // namespace bingo
