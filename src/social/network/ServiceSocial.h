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

// What the player does in the social network, and what he gets for it: invitations, and the rewards for
// linking and inviting. For a child, and before Init, all that would reach the network does nothing.
class ServiceSocial : public IService {
  public:
    static constexpr auto InvitedCountKey = "socialInvitedCount";  // preferences: the recipients so far
    static constexpr auto InvitedPrevKey = "socialInvitedPrev";    // before the last invitation

    ServiceSocial(ISocialSdk& sdk, const ServiceCoppa& ageCheck, BingoPreferences& preferences)
        : Sdk(sdk), _ageCheck(ageCheck), _preferences(preferences) {}

    ISocialSdk& Sdk;

    void Init() override;
    void Deinit() override { _isInitialized = false; }
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override;

    AuthData GetAuthDataWithDefault(WrapperType type, const Text& defaultId, const Text& defaultToken) const;

    // All that is due once a linked player is logged in there: his profile, both lists, both rewards.
    void HandleOnFacebookLogin();
    void RetrieveFacebookAccountData();
    void RewardIncentivizedInvite();
    void RewardIncentivizedLink(std::string_view provider);  // "Facebook" or "Email"

    // On the map: the rewards that should have come right after a link or an invitation, and have not. Each
    // is due until its mark is there.
    Routine<> ClaimWhatIsDue();

    // The waiting popup is up until the network has answered. What was sent is counted before it closes, and
    // then the reward for inviting all is claimed if it is due.
    void SendInviteTokens(const std::vector<SocialUser>& recipients);
    std::set<std::string, std::less<>> SentInviteSocialIds;             // in this run
    void SwitchInvitations(const Text& oldUserId, const Text& userId);  // each has his own count

    // Here the network chooses the recipients.
    void InviteFriends(const SendMessageData& data, bool showAppUsers, bool showAppNonUsers, bool showAll);
    void InviteFriendsNonUsers(const List<Text>& friendIds);

    void UpdateSocialInviteTracking(const List<Text>& sentSocialIds, bool updateSentInviteSocialIds);
    void UpdateSentInviteSocialIds(const List<Text>& sentSocialIds);

    void ShowFacebookPage();
    void ClientReportFriendsSuccessHandler();  // those that the account manager has heard of are the verified

  private:
    Routine<> ClaimInviteReward(bool tellsWhyNot);
    void SendRequest(const struct AppRequest& request, std::function<void()> onSent);

    const ServiceCoppa& _ageCheck;
    BingoPreferences& _preferences;
    bool _isInitialized = false;
};

}  // namespace bingo
