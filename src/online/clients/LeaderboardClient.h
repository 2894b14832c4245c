#pragma once
#include "online/records/Leaderboard.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class RequestFactory;

// Leaderboards of any game. A view may be empty.
class LeaderboardClient {
  public:
    explicit LeaderboardClient(RequestFactory& factory) : _factory(factory) {}

    using Request = ServiceRequest<LeaderboardsByMapResponse>;
    using View = LeaderboardStatEntryView;

    // Absent userIds mean all players (to our server: nobody), an empty list means nobody. Without a
    // startRank or limit, pass 0.
    Request GetLeaderboardsByMap(const Text& map, const Text& matchType, const List<Text>& userIds,
                                 const View& view, const List<Text>& reportMetaKeys, std::int32_t startRank,
                                 std::int32_t limit);
    Request GetLeaderboardsForMap(const Text& matchType, const Text& mapName, const View& view,
                                  std::int32_t startRank, std::int32_t limit,
                                  const List<Text>& reportMetaKeys);
    Request GetLeaderboardsForUserIds(const List<Text>& userIds, const Text& matchType, const Text& mapName,
                                      const View& view, const List<Text>& reportMetaKeys);
    Request GetLeaderboardsNearMeForMap(const Text& leaderboardDefId, const Text& mapName, std::int32_t limit,
                                        const View& view);

    // Absent mapNames mean all maps.
    ServiceRequest<UserLeaderboardsResponse> GetLeaderboardsForUserId(const Text& userId,
                                                                      const List<Text>& mapNames,
                                                                      const List<Text>& reportMetaKeys);

    // Always throws: the services have no route for this.
    Request GetLeaderboardsNearUserId(const Text& userId, const Text& matchType, const Text& mapId,
                                      const View& view, std::int32_t above, std::int32_t below,
                                      const List<Text>& reportMetaKeys);

  private:
    RequestFactory& _factory;
};

}  // namespace bingo
