// The leaderboard of each room. Defeats count too, marked as such.
#include <algorithm>
#include <set>

#include "online/records/Leaderboard.h"
#include "online/records/Match.h"
#include "server/AllServices.h"
#include "server/social/Friends.h"

namespace bingo {
namespace {

constexpr auto MatchType = "MatchStandard";

LeaderboardsByMapResponse GetBoard(Services& services, const GetLeaderboardsByMapRequest& request,
                                   const Caller&) {
    const ServerRoom* const room =
        services.Content->FindRoom(FromText<std::int64_t>(request.mapName).value_or(0));
    if (!room)
        throw Refusal(ApplicationCode::HttpNotFound, "There is no such room");
    std::set<std::int64_t> userIds;
    for (const Text& id : request.userIds)
        userIds.insert(FromText<std::int64_t>(id).value_or(0));

    // Of equal scores, the earliest comes first.
    const auto rows = services.Db.All<std::int64_t, std::int64_t, int>(
        "SELECT user, score, outcome FROM boards WHERE room = ? AND user IN (SELECT value FROM json_each(?)) "
        "ORDER BY score DESC, time, user LIMIT ?",
        room->Id, List<std::int64_t>(std::vector(userIds.begin(), userIds.end())),
        request.limit > 0 ? request.limit : -1);

    Leaderboard board{.id = room->Id,
                      .matchType = MatchType,
                      .statName = "Score",
                      .entries = std::vector<LeaderboardEntry>()};
    for (const auto& [userId, score, outcome] : rows)
        board.entries.push_back(
            {std::make_shared<UserInfo>(DescribeToOthers(services, userId)),
             std::make_shared<MatchReportInfo>(MatchReportInfo{.outcome = MatchOutcome(outcome)}),
             float(score)});
    return {std::to_string(room->Id), {board}};
}

}  // namespace

// Must come after AddBnMatch: in an older file, its best scores fill the boards.
void AddLeaderboards(Services& services) {
    services.Db.DefineTables("leaderboards", {R"(
        CREATE TABLE boards (room INTEGER, user INTEGER, score INTEGER, outcome INTEGER, time INTEGER,
                             PRIMARY KEY (room, user)) WITHOUT ROWID;
        INSERT INTO boards SELECT room, user, score, 2, 0 FROM bestScores)"});
    services.On<GetLeaderboardsByMapRequest>(std::bind_front(GetBoard, std::ref(services)));
}

void EnterScore(Services& services, std::int64_t userId, std::int64_t roomId, std::int64_t score,
                MatchOutcome outcome) {
    services.Db.Run(
        "INSERT INTO boards VALUES (?, ?, ?, ?, ?) ON CONFLICT DO UPDATE "
        "SET score = excluded.score, outcome = excluded.outcome, time = excluded.time WHERE excluded.score > "
        "score",
        roomId, userId, score, int(outcome), services.Time.UtcNow());
}

}  // namespace bingo
