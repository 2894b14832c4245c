#pragma once
#include "ui/BingoPopup.h"

// Each of these shows its popup only when it is due, and never to a child.
namespace bingo::BingoPopup {

Popup* ShowSocialSendInvite();    // when there is somebody to invite
Popup* ShowPostLoadInvite();      // "Social_PostLoadInviteMax" times a day
Popup* ShowPostGameplayLike();    // after one of "Social_LikePromptRooms"
Popup* ShowPostGameplayInvite();  // after one of "Social_MassInviteRooms"
Popup* ShowSocialConnect();

}  // namespace bingo::BingoPopup

namespace bingo {

bool IsLinkedWithNetwork();
// Logs a linked player in there, and fetches his friends. Whoever comes as somebody else than his account
// says is logged out again, and told so.
void LogInToNetwork(std::function<void(const std::string& messageKey)> onFailure = {});
// The first step of anything that needs the network. A player who isn't linked is invited to link first, and
// one who isn't logged in there to log in.
bool RequireNetworkLink();
void InviteFriends();  // for a button

}  // namespace bingo
