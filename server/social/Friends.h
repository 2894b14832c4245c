#pragma once
#include "online/records/BnSocialPlatform.h"
#include "online/records/MatchOutcome.h"
#include "online/records/UserDto.h"
#include "server/Services.h"

namespace bingo {

// What the other services want to know of a player and the people round him.

// Only the network proves anybody, and only the one whose token it is.
bool IsProvenByToken(Services& services, std::string_view provider, std::string_view id,
                     std::string_view token);

// His decimal id and his name, or without one the first name that he has in the network.
UserInfo DescribeToOthers(Services& services, std::int64_t userId);

Text GetSocialId(Services& services, std::int64_t userId);  // absent when he is not linked

// The social ids of those of his friends who have an account.
std::vector<Text> GetFriendIds(Services& services, std::int64_t userId);

// Whether his requests have had as many recipients as he has friends left to invite.
bool HasInvitedAll(Services& services, std::int64_t userId);

// Leaderboards.cpp: a score that has been checked. The board of a room keeps the best of each player.
void EnterScore(Services& services, std::int64_t userId, std::int64_t roomId, std::int64_t score,
                MatchOutcome outcome);

// PlatformStats.cpp: a part of each match report that has no route of its own.
std::shared_ptr<BnSocialPlatformStatUpdateResponse> UpdatePlatformStats(
    Services& services, const BnSocialPlatformStatUpdateRequest* request, const Caller& user);

}  // namespace bingo
