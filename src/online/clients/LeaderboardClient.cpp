#include "online/clients/LeaderboardClient.h"

#include <fmt/format.h>

#include <stdexcept>

#include "online/request/RequestFactory.h"

namespace bingo {
namespace {

// Joins the escaped values by commas, which stay unescaped.
std::string Join(const List<Text>& values) {
    std::string joined;
    for (const Text& value : values)
        joined += "," + EscapeUri(value);
    return joined.erase(0, 1);
}

}  // namespace

LeaderboardClient::Request LeaderboardClient::GetLeaderboardsByMap(
    const Text& map, const Text& matchType, const List<Text>& userIds, const View& view,
    const List<Text>& reportMetaKeys, std::int32_t startRank, std::int32_t limit) {
    const bool isForNobody = userIds.empty() && !userIds.IsAbsent();
    return _factory.Call<GetLeaderboardsByMapRequest>()
        .WithUriToken("{mapName}", map)
        .WithQueryString(fmt::format(
            "userIds={}&matchType={}&reportMetaKeys={}&viewName={}&viewValue={}&startRank={}&limit={}",
            isForNobody ? "0" : Join(userIds), EscapeUri(matchType), Join(reportMetaKeys),
            EscapeUri(view.name), EscapeUri(view.value), std::max(startRank, 0), std::max(limit, 0)));
}

LeaderboardClient::Request LeaderboardClient::GetLeaderboardsForMap(const Text& matchType,
                                                                    const Text& mapName, const View& view,
                                                                    std::int32_t startRank,
                                                                    std::int32_t limit,
                                                                    const List<Text>& reportMetaKeys) {
    return GetLeaderboardsByMap(mapName, matchType, {}, view, reportMetaKeys, startRank, limit);
}

LeaderboardClient::Request LeaderboardClient::GetLeaderboardsForUserIds(const List<Text>& userIds,
                                                                        const Text& matchType,
                                                                        const Text& mapName, const View& view,
                                                                        const List<Text>& reportMetaKeys) {
    return GetLeaderboardsByMap(mapName, matchType, userIds, view, reportMetaKeys, 0, 0);
}

LeaderboardClient::Request LeaderboardClient::GetLeaderboardsNearMeForMap(const Text& leaderboardDefId,
                                                                          const Text& mapName,
                                                                          std::int32_t limit,
                                                                          const View& view) {
    return _factory.Call(GetLeaderboardsByMapNearMeRequest{leaderboardDefId, mapName, view.name, limit});
}

ServiceRequest<UserLeaderboardsResponse> LeaderboardClient::GetLeaderboardsForUserId(
    const Text& userId, const List<Text>& mapNames, const List<Text>& reportMetaKeys) {
    return _factory.Call<GetUserLeaderboardsRequest>()
        .WithUriToken("{userId}", userId)
        .WithQueryString(fmt::format("maps={}&reportMetaKeys={}", mapNames.IsAbsent() ? "*" : Join(mapNames),
                                     Join(reportMetaKeys)));
}

LeaderboardClient::Request LeaderboardClient::GetLeaderboardsNearUserId(const Text&, const Text&, const Text&,
                                                                        const View&, std::int32_t,
                                                                        std::int32_t, const List<Text>&) {
    throw std::logic_error("Need to do this");
}

}  // namespace bingo
