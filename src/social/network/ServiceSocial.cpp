#include "social/network/ServiceSocial.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/IAudioManager.h"
#include "app/RequirementEvent.h"
#include "app/settings/BingoPreferences.h"
#include "app/settings/ServiceConfig.h"
#include "online/clients/BingoServicesClient.h"
#include "online/clients/BnSocialClient.h"
#include "platform/sdk/SocialSdk.h"
#include "platform/system/Desktop.h"
#include "player/BingoOnlineManager.h"
#include "player/ClientManager.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "player/ServiceCoppa.h"
#include "social/RewardClaim.h"
#include "social/people/ServiceSocialUser.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"
#include "ui/Navigation.h"

namespace bingo {
namespace {

constexpr auto InviteTitleKey = "Social_Message_Invite_Title";
constexpr auto InviteMessageKey = "Social_Message_Invite_Desc";

bool Holds(std::int64_t markerId) {
    return BingoService::Inventory->GetQuantity(markerId) > 0;
}

void PlayRewardSound() {
    BingoService::Audio->PlaySfx(AudioDefs::STINGER_PIZZ);
    BingoService::Audio->PlaySfx(AudioDefs::STINGER_HARP);
}

}  // namespace

// Doesn't wait until the social network is initialised.
void ServiceSocial::Init() {
    if (!std::exchange(_isInitialized, true) && IsAvailable())
        BingoService::LumoSocial->Init(WrapperType::Facebook);
}

bool ServiceSocial::IsAvailable() const {
    return _isInitialized && !_ageCheck.IsAgeRestricted();
}

AuthData ServiceSocial::GetAuthDataWithDefault(WrapperType type, const Text& defaultId,
                                               const Text& defaultToken) const {
    const AuthData* const auth = BingoService::LumoSocial->GetAuthData(type);
    return auth ? *auth : AuthData{type, defaultId, defaultToken};
}

void ServiceSocial::HandleOnFacebookLogin() {
    RetrieveFacebookAccountData();
    BingoService::SocialUser->RequestFacebookUsersFriends();
    BingoService::SocialUser->RequestFacebookUsersInvitable();
    RewardIncentivizedInvite();
    RewardIncentivizedLink(ExternalIdentityProvider::Facebook);
}

void ServiceSocial::RetrieveFacebookAccountData() {
    if (!IsAvailable() || !Sdk.IsLoggedIn())
        return;
    BingoService::LumoSocial->RetrieveAccountData(
        WrapperType::Facebook, [](WrapperType, bool isSuccess, const AccountData& account) {
            if (isSuccess)
                BingoService::SocialUser->AvatarSocial.Enqueue(account.id);
        });
}

void ServiceSocial::RewardIncentivizedInvite() {
    if (!IsAvailable() || Holds(BnItemDefId::Rewarded_Invite_Accept))
        return;
    const auto onResponse = [](const BnRewardInviteResponse& response) {
        if (response.Result != BnRewardInviteResponse::RequestResult::Success)
            return;
        PlayRewardSound();
        BingoService::Analytics->SocialInviteAccepted();
    };
    BingoService::Online->Client.BnSocialClient->RewardInvite().WithSuccessHandler(onResponse).Execute();
}

void ServiceSocial::RewardIncentivizedLink(std::string_view provider) {
    const bool isEmail = provider == ExternalIdentityProvider::Email;
    if (!IsAvailable() || (!isEmail && provider != ExternalIdentityProvider::Facebook) ||
        Holds(isEmail ? BnItemDefId::Rewarded_Link_Zarn : BnItemDefId::Rewarded_Link_Facebook))
        return;
    const auto onResponse = [isEmail,
                             provider = std::string(provider)](const BnRewardLinkResponse& response) {
        if (response.Result != BnRewardLinkResponse::RequestResult::Success)
            return;
        PlayRewardSound();
        BingoService::Analytics->OnRewardLink(provider);
        RequirementEvent::Send(*BingoService::EventBus,
                               isEmail ? BnRequirementType::ConnectZarn : BnRequirementType::ConnectFacebook,
                               1);
    };
    BingoService::Online->Client.ServiceClient->RewardLink(provider).WithSuccessHandler(onResponse).Execute();
}

Routine<> ServiceSocial::ClaimInviteReward(bool showsError) {
    constexpr std::int64_t Marker = BnItemDefId::Rewarded_Invite_All;
    const ServiceSocialUser& people = *BingoService::SocialUser;
    const int invitedCount = _preferences.Get<int>(InvitedCountKey);
    if (!IsAvailable() || Holds(Marker) || invitedCount == 0 || !people.KnowsInvitable() ||
        invitedCount < std::ssize(people.GetSocialUsersInvitable()))
        co_return;
    if (!co_await ClaimReward(BnItemTxId::RewardInviteAll, showsError))
        co_return;

    const auto earned =
        BingoService::InventoryTools->GetListOfEarnedTxParamsByTxId(BnItemTxId::RewardInviteAll);
    const auto reward =
        std::ranges::find_if(earned, [](const ItemTxParamDto& line) { return line.in_ItemDef_id != Marker; });
    if (reward == earned.end())
        co_return;
    BingoService::Navigation->ShowReward(reward->in_ItemDef_id, reward->outChangeQuantity,
                                         "Popup_RedeemSuccess_Title");
    BingoService::Analytics->OnCurrencyChanged(CurrencyChange::SOCIAL_INVITE_ALL_REWARD,
                                               reward->outChangeQuantity);
    co_await BingoFlowTools::WaitForScreens();
}

Routine<> ServiceSocial::ClaimDueRewards() {
    if (!BingoService::ClientManager->LoginUserEmail().empty())
        RewardIncentivizedLink(ExternalIdentityProvider::Email);
    return ClaimInviteReward(/*showsError=*/false);
}

void ServiceSocial::SendInviteTokens(const std::vector<SocialUser>& recipients) {
    List<Text> socialIds;
    std::set<std::string> seen;
    std::set<std::int64_t> userIds;
    for (const SocialUser& user : recipients) {
        if (seen.insert(user.FacebookUserId).second)
            socialIds.push_back(user.FacebookUserId);
        userIds.insert(user.ZeltaUserId);
    }
    if (!IsAvailable() || socialIds.empty())
        return;

    const BingoLocalization& texts = *BingoService::Localization;
    BingoPopup::ShowWaiting();
    SendRequest({.Message = texts.Get(InviteMessageKey), .To = socialIds, .Title = texts.Get(InviteTitleKey)},
                [this, socialIds, userIds] {
                    UpdateSocialInviteTracking(socialIds, true);
                    for (const std::int64_t userId : userIds)
                        BingoService::Analytics->SocialInviteSent(userId);
                });
}

void ServiceSocial::InviteFriends(const SendMessageData& data, bool showAppUsers, bool showAppNonUsers,
                                  bool showAll) {
    if (!IsAvailable())
        return;
    AppRequest request{.Message = data.message, .Data = data.data, .Title = data.messageTitle};
    if (showAppNonUsers)
        request.Filters.push_back("app_non_users");
    if (showAppUsers)
        request.Filters.push_back("app_users");
    if (showAll)
        request.Filters.push_back("all");
    SendRequest(request, [] {});
}

void ServiceSocial::InviteFriendsNonUsers(const List<Text>& friendIds) {
    if (!IsAvailable())
        return;
    const BingoLocalization& texts = *BingoService::Localization;
    SendRequest({.Message = texts.Get(InviteMessageKey),
                 .Filters = {"app_non_users"},
                 .Title = texts.Get(InviteTitleKey)},
                [this, friendIds] {
                    if (!friendIds.IsAbsent())
                        UpdateSocialInviteTracking(friendIds, true);
                });
}

// Closes the waiting popup last, because the picker below then reads the number of invitations.
void ServiceSocial::SendRequest(const AppRequest& request, std::function<void()> onSent) {
    Sdk.SendAppRequest(request, [this, onSent](const SocialResult& result) {
        if (result.IsSuccess()) {
            Guard(onSent);
            Sdk.GetGraph("/" + EscapeUri(result.RequestId), [](const SocialResult&) {});
        }
        BingoPopup::CloseWaiting();
    });
}

void ServiceSocial::UpdateSocialInviteTracking(const List<Text>& sentSocialIds,
                                               bool updateSentInviteSocialIds) {
    if (!IsAvailable())
        return;
    if (updateSentInviteSocialIds)
        UpdateSentInviteSocialIds(sentSocialIds);
    const int before = _preferences.Get<int>(InvitedCountKey);
    _preferences.Set(InvitedPrevKey, before);
    _preferences.Set(InvitedCountKey, before + int(sentSocialIds.size()));
    BingoFlowTools::StartRoutine([this] { return ClaimInviteReward(/*showsError=*/true); });
}

void ServiceSocial::UpdateSentInviteSocialIds(const List<Text>& sentSocialIds) {
    SentInviteSocialIds.insert(sentSocialIds.begin(), sentSocialIds.end());
}

void ServiceSocial::SwitchInvitations(const Text& oldUserId, const Text& userId) {
    SentInviteSocialIds.clear();
    for (const std::string key : {InvitedCountKey, InvitedPrevKey}) {
        if (const int count = _preferences.Get<int>(key))
            _preferences.Set(key + "." + oldUserId, count);
        _preferences.Set(key, _preferences.Get<int>(key + "." + userId));
    }
}

void ServiceSocial::ShowFacebookPage() {
    BingoService::Desktop->OpenAddress(
        UnescapeUri(BingoService::Config->QueryAsJson<Text>("Url_Facebook", "")));
}

void ServiceSocial::ClientReportFriendsSuccessHandler() {
    BingoService::SocialUser->SetServerVerifiedUsers(BingoService::ClientManager->FriendsList);
}

}  // namespace bingo
