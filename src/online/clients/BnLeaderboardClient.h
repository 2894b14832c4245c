#pragma once
#include <map>

#include "online/clients/LeaderboardClient.h"

namespace bingo {

// The leaderboards of the rooms. Responses are cached for a while; a cached one reaches the handlers within
// Execute.
class BnLeaderboardClient {
  public:
    using Request = LeaderboardClient::Request;
    using View = LeaderboardClient::View;

    BnLeaderboardClient(RequestFactory& factory, const Clock& clock, TimeSpan refreshThreshold)
        : _leaderboards(factory), _clock(clock), _refreshThreshold(refreshThreshold) {}

    // mapName is the id of a room. The cache distinguishes boards only by room and match type.
    Request GetLeaderboardsByMap(const Text& mapName, const Text& matchType, const List<Text>& userIds,
                                 const View& view, const List<Text>& reportMetaKeys, std::int32_t startRank,
                                 std::int32_t limit);
    void UnsetEntry(const std::string& matchType, std::int64_t mapId) { _cache.erase({matchType, mapId}); }
    void Reset() { _cache.clear(); }

    // Not supported: they throw.
    Request GetLeaderboardsForMap(const Text& matchType, const Text& mapName, const View& view,
                                  std::int32_t startRank, std::int32_t limit,
                                  const List<Text>& reportMetaKeys);
    Request GetLeaderboardsNearMeForMap(const Text& leaderboardDefId, const Text& mapName, std::int32_t limit,
                                        const View& view);
    ServiceRequest<UserLeaderboardsResponse> GetUserLeaderboardsByMaps(const Text& userId,
                                                                       const List<Text>& mapNames,
                                                                       const List<Text>& reportMetaKeys);

  private:
    struct CacheEntry {
        Date Time;  // when the response arrived
        bingo::Leaderboard Leaderboard;
    };
    const Leaderboard* FindFresh(const std::string& matchType, const std::string& mapName) const;
    void Keep(const LeaderboardsByMapResponse& response);

    LeaderboardClient _leaderboards;
    const Clock& _clock;
    TimeSpan _refreshThreshold;
    std::map<std::pair<std::string, std::int64_t>, CacheEntry> _cache;  // by match type and map
};

}  // namespace bingo
