#pragma once
#include "ui/BingoPopup.h"

// These show a popup only if it is due, and never to a child. Otherwise they return null.
namespace bingo::BingoPopup {

Popup* ShowSocialSendInvite();    // if there is anybody to invite
Popup* ShowPostLoadInvite();      // at most "Social_PostLoadInviteMax" times a day
Popup* ShowPostGameplayLike();    // after a match in "Social_LikePromptRooms"
Popup* ShowPostGameplayInvite();  // after a match in "Social_MassInviteRooms"
Popup* ShowSocialConnect();

}  // namespace bingo::BingoPopup

namespace bingo {

bool IsLinkedWithNetwork();
// Logs a linked player in to the social network, and fetches the friends. If the profile isn't the one linked
// with the account, logs out again and shows an error.
void LogInToNetwork(std::function<void(const std::string& messageKey)> onFailure = {});
// Returns whether the player is linked and logged in to the social network. If not, starts the linking or the
// login, except for children. Call it first in anything that needs the social network.
bool RequireNetworkLink();
void InviteFriends();  // calls RequireNetworkLink, then ShowSocialSendInvite

}  // namespace bingo
