#pragma once
#include "online/clients/BnLeaderboardClient.h"
#include "online/records/BnMatch.h"

namespace bingo {

// The best scores of some players in a room. To the services a room is a map, named by its id.
class ServiceLeaderboard {
  public:
    // An answer that is still fresh comes during the call.
    void GetLeaderboardForRoom(std::int64_t roomId, const List<Text>& userIds, BnMatchType matchType,
                               int limit, std::function<void(const LeaderboardsByMapResponse&)> onSuccess,
                               std::function<void()> onFailure);
    static const Leaderboard* GetLeaderboardForMatchType(const LeaderboardsByMapResponse& response,
                                                         BnMatchType matchType);
};

}  // namespace bingo
