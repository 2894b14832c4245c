#include "map/board/ServiceLeaderboard.h"

#include "app/BingoService.h"
#include "foundation/fields/Convert.h"
#include "player/BingoOnlineManager.h"

namespace bingo {

void ServiceLeaderboard::GetLeaderboardForRoom(
    std::int64_t roomId, const List<Text>& userIds, BnMatchType matchType, int limit,
    std::function<void(const LeaderboardsByMapResponse&)> onSuccess, std::function<void()> onFailure) {
    BingoService::Online->Client.LeaderboardClient
        ->GetLeaderboardsByMap(std::to_string(roomId), ToText(matchType), userIds, {}, {}, 0, limit)
        .WithSuccessHandler([onSuccess](const LeaderboardsByMapResponse& response) {
            if (onSuccess)
                onSuccess(response);
        })
        .WithFailureHandler([onFailure](const RequestInfo&) {
            if (onFailure)
                onFailure();
            return false;
        })
        .Execute();
}

const Leaderboard* ServiceLeaderboard::GetLeaderboardForMatchType(const LeaderboardsByMapResponse& response,
                                                                  BnMatchType matchType) {
    for (const Leaderboard& board : response.leaderboards)
        if (board.matchType == ToText(matchType))
            return &board;
    return nullptr;
}

}  // namespace bingo
