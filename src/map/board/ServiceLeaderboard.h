#pragma once
#include "online/clients/BnLeaderboardClient.h"
#include "online/records/BnMatch.h"

namespace bingo {

// Fetches the best scores of some players in a room. The services call a room a map, and name it by its id.
class ServiceLeaderboard {
  public:
    // Calls back at once if a cached response is still fresh.
    void GetLeaderboardForRoom(std::int64_t roomId, const List<Text>& userIds, BnMatchType matchType,
                               int limit, std::function<void(const LeaderboardsByMapResponse&)> onSuccess,
                               std::function<void()> onFailure);
    static const Leaderboard* GetLeaderboardForMatchType(const LeaderboardsByMapResponse& response,
                                                         BnMatchType matchType);
};

}  // namespace bingo
