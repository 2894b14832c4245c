#pragma once
#include "online/records/BnSocialPlatform.h"
#include "online/records/MatchOutcome.h"
#include "online/records/UserDto.h"
#include "server/Services.h"

namespace bingo {

// What other services need to know about players and their friends.

// Returns whether the social network gave the token to this person. False for other providers.
bool IsProvenByToken(Services& services, std::string_view provider, std::string_view id,
                     std::string_view token);

// Returns the decimal id, and the display name or, without one, the first name in the social network.
UserInfo DescribeToOthers(Services& services, std::int64_t userId);

Text GetSocialId(Services& services, std::int64_t userId);  // absent if not linked

// Returns the social ids of friends who have an account.
std::vector<Text> GetFriendIds(Services& services, std::int64_t userId);

// Returns whether the player has sent invitations, and at least as many as there are friends without the
// game.
bool HasInvitedAll(Services& services, std::int64_t userId);

// Leaderboards.cpp: enters a checked score. The board of a room keeps each player's best.
void EnterScore(Services& services, std::int64_t userId, std::int64_t roomId, std::int64_t score,
                MatchOutcome outcome);

// PlatformStats.cpp: a part of each match report that has no route of its own.
std::shared_ptr<BnSocialPlatformStatUpdateResponse> UpdatePlatformStats(
    Services& services, const BnSocialPlatformStatUpdateRequest* request, const Caller& user);

}  // namespace bingo
