#include "online/clients/BnLeaderboardClient.h"

#include <stdexcept>

#include "foundation/fields/Convert.h"
#include "online/request/MockServiceRequest.h"

namespace bingo {
namespace {

[[noreturn]] void Refuse(const std::string& operation) {
    throw std::logic_error("BnLeaderboardClient doesn't support " + operation);
}

}  // namespace

BnLeaderboardClient::Request BnLeaderboardClient::GetLeaderboardsByMap(
    const Text& mapName, const Text& matchType, const List<Text>& userIds, const View& view,
    const List<Text>& reportMetaKeys, std::int32_t startRank, std::int32_t limit) {
    if (const Leaderboard* const kept = FindFresh(matchType, mapName))
        return MockServiceRequest<LeaderboardsByMapResponse>().WithMockSuccess({mapName, {*kept}});

    return _leaderboards
        .GetLeaderboardsByMap(mapName, matchType, userIds, view, reportMetaKeys, startRank, limit)
        .WithSuccessHandler([this](const LeaderboardsByMapResponse& response) { Keep(response); });
}

const Leaderboard* BnLeaderboardClient::FindFresh(const std::string& matchType,
                                                  const std::string& mapName) const {
    const std::optional<std::int64_t> mapId = FromText<std::int64_t>(mapName);
    const auto entry = mapId ? _cache.find({matchType, *mapId}) : _cache.end();
    if (entry == _cache.end() || _clock.ServerNow() - entry->second.Time >= _refreshThreshold)
        return nullptr;
    return &entry->second.Leaderboard;
}

void BnLeaderboardClient::Keep(const LeaderboardsByMapResponse& response) {
    if (const std::optional<std::int64_t> mapId = FromText<std::int64_t>(response.map))
        for (const Leaderboard& leaderboard : response.leaderboards)
            _cache[{leaderboard.matchType, *mapId}] = {_clock.ServerNow(), leaderboard};
}

BnLeaderboardClient::Request BnLeaderboardClient::GetLeaderboardsForMap(const Text&, const Text&, const View&,
                                                                        std::int32_t, std::int32_t,
                                                                        const List<Text>&) {
    Refuse("GetLeaderboardsForMap");
}

BnLeaderboardClient::Request BnLeaderboardClient::GetLeaderboardsNearMeForMap(const Text&, const Text&,
                                                                              std::int32_t, const View&) {
    Refuse("GetLeaderboardsNearMeForMap");
}

ServiceRequest<UserLeaderboardsResponse> BnLeaderboardClient::GetUserLeaderboardsByMaps(const Text&,
                                                                                        const List<Text>&,
                                                                                        const List<Text>&) {
    Refuse("GetUserLeaderboardsByMaps");
}

}  // namespace bingo
