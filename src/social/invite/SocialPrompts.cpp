#include "social/invite/SocialPrompts.h"

#include "app/WorldStateKeys.h"
#include "app/scene/BingoSceneTools.h"
#include "app/settings/ServiceConfig.h"
#include "app/settings/ServiceMetric.h"
#include "online/records/BnCommon.h"
#include "player/ClientManager.h"
#include "player/IBingoInventory.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "social/BingoSocialWrapperLogin.h"
#include "social/SharePopups.h"
#include "social/account/PopupAccountLinkFacebook.h"
#include "social/invite/FriendPickers.h"
#include "social/network/ServiceSocial.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

bool IsChild() {
    return BingoService::Coppa->IsAgeRestricted();
}

// The setting is a JSON string that contains a JSON list.
bool IsPromptRoom(const std::string& key) {
    const Text rooms = BingoService::Config->QueryAsJson<Text>(key, "");
    if (rooms.empty())
        return false;
    List<std::int64_t> roomIds;
    try {
        roomIds = FromJson<List<std::int64_t>>(rooms);
    } catch (const std::exception& error) {
        LogWarning(key + " is not a list of rooms: " + error.what());
    }
    const std::int64_t played = BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0);
    const std::int64_t next = BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID_NEXT, 1);
    return std::ranges::count(roomIds, played) > 0 &&
           BingoSceneTools::GetNodeState(BingoService::User->GetProgress(), next) != NodeState::Disabled;
}

}  // namespace

class InviteFriendsButton : public Component {
  public:
    void OnClick() override { InviteFriends(); }
};
FIELDS(InviteFriendsButton)

// The map calls this every second, so it avoids building a list of identities.
bool IsLinkedWithNetwork() {
    const LoginResponse* const login = BingoService::ClientManager->AccountsClient.LoginResponse();
    return login && !login->user->facebookUserId.IsAbsent();
}

// Checks again after the login, because the player may have unlinked or switched accounts meanwhile.
void LogInToNetwork(std::function<void(const std::string& messageKey)> onFailure) {
    constexpr auto Network = WrapperType::Facebook;
    const auto isDue = [] { return BingoService::Social->IsAvailable() && IsLinkedWithNetwork(); };
    const auto onLoggedIn = [isDue] {
        LumoSocial& social = *BingoService::LumoSocial;
        if (!isDue() || !social.IsLoggedIn(Network))
            return;
        if (social.GetAuthDataOrEmpty(Network).id == BingoService::User->GetFacebookUserId())
            return BingoService::Social->HandleOnFacebookLogin();
        social.Logout(Network);
        BingoPopup::ShowError("Warning_Social_OtherProfile");
    };
    if (isDue())
        BingoSocialWrapperLogin::Login(Network, onLoggedIn, std::move(onFailure));
}

bool RequireNetworkLink() {
    const bool isLinked = IsLinkedWithNetwork();
    if (isLinked && BingoService::LumoSocial->IsLoggedIn(WrapperType::Facebook))
        return true;
    if (isLinked)
        LogInToNetwork([waiting = std::make_shared<BingoPopup::WaitingPopup>()](
                           const std::string& messageKey) { BingoPopup::ShowError(messageKey); });
    else
        BingoPopup::ShowSocialConnect();
    return false;
}

void InviteFriends() {
    ServiceSocialUser& people = *BingoService::SocialUser;
    if (!RequireNetworkLink() || BingoPopup::ShowSocialSendInvite())
        return;
    if (people.KnowsInvitable()) {
        BingoPopup::ShowMessage("Social_InviteNobody");
        return;
    }
    if (!people.IsLoadingInvitable()) {  // otherwise the next tap would fail too
        people.RequestFacebookUsersFriends();
        people.RequestFacebookUsersInvitable();
    }
    BingoPopup::ShowError("Warning_Social_Init");
}

Popup* BingoPopup::ShowSocialConnect() {
    return IsChild() ? nullptr : &Show<PopupAccountLinkFacebook>();
}

Popup* BingoPopup::ShowSocialSendInvite() {
    if (IsChild() || BingoService::SocialUser->GetSocialUsersInvitable().empty())
        return nullptr;
    const auto send = [](const SocialUserSelectResults& results) {
        BingoService::Social->SendInviteTokens(results.SelectedUsers);
    };
    if (BingoService::Inventory->GetQuantity(BnItemDefId::Rewarded_Invite_All) > 0)
        return &Show<PopupSocialFriendSelect>([&](auto& picker) { picker.Init(true, send, 0, 0); });
    return &Show<PopupSocialFriendInvite>([&](auto& picker) { picker.Init(send, 0, 0); });
}

Popup* BingoPopup::ShowPostLoadInvite() {
    constexpr auto DayKey = "DisplayInvite_DayLast", CountKey = "DisplayInvite_DayCount";
    if (IsChild() || !IsLinkedWithNetwork())
        return nullptr;
    ServiceMetric& metric = *BingoService::Metric;
    const int today = metric.GetMetricDay();
    const int count = metric.GetMetricCount(DayKey, CountKey, today);
    if (count >= BingoService::Config->QueryAsJson("Social_PostLoadInviteMax", 1))
        return nullptr;
    metric.SetMetricCount(DayKey, CountKey, today, 1);
    return ShowSocialSendInvite();
}

Popup* BingoPopup::ShowPostGameplayLike() {
    return !IsChild() && IsPromptRoom("Social_LikePromptRooms") ? &Show<PopupSocialLike>() : nullptr;
}

Popup* BingoPopup::ShowPostGameplayInvite() {
    return IsLinkedWithNetwork() && IsPromptRoom("Social_MassInviteRooms") ? ShowSocialSendInvite() : nullptr;
}

}  // namespace bingo
