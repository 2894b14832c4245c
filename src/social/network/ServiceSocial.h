#pragma once
#include <set>

#include "app/ISocialUser.h"
#include "app/scene/IService.h"
#include "foundation/Routine.h"
#include "player/LumoSocialWrapper.h"

namespace bingo {

class BingoPreferences;
class ISocialSdk;
class ServiceCoppa;

// Invitations to friends on the social network, and the rewards for linking and inviting. For a child, and
// before Init, only ShowFacebookPage reaches the social network.
class ServiceSocial : public IService {
  public:
    static constexpr auto InvitedCountKey = "socialInvitedCount";  // preferences: invitations sent so far
    static constexpr auto InvitedPrevKey = "socialInvitedPrev";    // the number before the last request

    ServiceSocial(ISocialSdk& sdk, const ServiceCoppa& ageCheck, BingoPreferences& preferences)
        : Sdk(sdk), _ageCheck(ageCheck), _preferences(preferences) {}

    ISocialSdk& Sdk;

    void Init() override;
    void Deinit() override { _isInitialized = false; }
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override;

    AuthData GetAuthDataWithDefault(WrapperType type, const Text& defaultId, const Text& defaultToken) const;

    // Fetches the profile and both friend lists, and claims the rewards for linking and for having been
    // invited. Call after a login to the social network.
    void HandleOnFacebookLogin();
    void RetrieveFacebookAccountData();
    void RewardIncentivizedInvite();
    void RewardIncentivizedLink(std::string_view provider);  // "Facebook" or "Email"

    // Claims the rewards for linking an e-mail address and for inviting all friends, if they are earned but
    // not yet paid. Each is paid together with a marker item, which shows that the player has had it.
    Routine<> ClaimDueRewards();

    // Shows the waiting popup until the social network responds. If the invitations were sent, counts them,
    // and claims the reward for inviting all if due.
    void SendInviteTokens(const std::vector<SocialUser>& recipients);
    std::set<std::string, std::less<>> SentInviteSocialIds;             // in this run
    void SwitchInvitations(const Text& oldUserId, const Text& userId);  // each account has its own count

    // These name no recipients: the request goes to everyone who passes the filters.
    void InviteFriends(const SendMessageData& data, bool showAppUsers, bool showAppNonUsers, bool showAll);
    void InviteFriendsNonUsers(const List<Text>& friendIds);  // then counts these as invited

    void UpdateSocialInviteTracking(const List<Text>& sentSocialIds, bool updateSentInviteSocialIds);
    void UpdateSentInviteSocialIds(const List<Text>& sentSocialIds);

    void ShowFacebookPage();
    void ClientReportFriendsSuccessHandler();  // takes the verified friends from ClientManager

  private:
    Routine<> ClaimInviteReward(bool showsError);
    void SendRequest(const struct AppRequest& request, std::function<void()> onSent);

    const ServiceCoppa& _ageCheck;
    BingoPreferences& _preferences;
    bool _isInitialized = false;
};

}  // namespace bingo
