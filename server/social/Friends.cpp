// Friends who play, and the reward for joining after an invitation.
#include "server/social/Friends.h"

#include "online/records/BnSocial.h"
#include "online/records/ExternalIdentity.h"
#include "server/AllServices.h"
#include "server/gifts/Gifts.h"

namespace bingo {
namespace {

constexpr auto Provider = ExternalIdentityProvider::Facebook;

// Finds no e-mail addresses, so that a search doesn't reveal which have an account.
UserInfoByExternalIdentityResponse LookUp(Services& services,
                                          const UserInfoByExternalIdentityRequest& request, const Caller&) {
    std::vector<ExternalIdentityDto> found;
    for (const ExternalIdentityLookup& lookup : request.lookups)
        if (const auto userId = lookup.provider == Provider
                                    ? services.Identities.FindUser(Provider, lookup.id)
                                    : std::nullopt)
            found.push_back(
                {Provider, lookup.id, std::make_shared<UserInfo>(DescribeToOthers(services, *userId))});
    return {found};
}

BnRewardInviteResponse RewardInvite(Services& services, const BnRewardInviteRequest&, const Caller& user) {
    using Result = BnRewardInviteResponse::RequestResult;
    if (services.Network->GetInviters(GetSocialId(services, user.Id)).empty())
        return {Result::Failure_NoInvites};
    const TxOutput reward = services.Items.Run(user.Id, BnItemTxId::RewardInviteAccept);
    if (!Succeeded(reward))
        return {Result::Failure_Unknown};
    GiveInvitationGifts(services, user.Id);
    return {Result::Success, reward};
}

}  // namespace

void AddFriends(Services& services) {
    services.On<UserInfoByExternalIdentityRequest>(std::bind_front(LookUp, std::ref(services)));
    services.On<BnRewardInviteRequest>(std::bind_front(RewardInvite, std::ref(services)));
}

bool IsProvenByToken(Services& services, std::string_view provider, std::string_view id,
                     std::string_view token) {
    return provider == Provider && services.Network->FindOwner(token) == id;
}

UserInfo DescribeToOthers(Services& services, std::int64_t userId) {
    const std::string name = services.Users.GetDisplayName(userId);
    return {
        .id = std::to_string(userId),
        .displayName = name.empty() ? services.Network->GetFirstName(GetSocialId(services, userId)) : name};
}

Text GetSocialId(Services& services, std::int64_t userId) {
    return services.Identities.GetId(userId, Provider);
}

std::vector<Text> GetFriendIds(Services& services, std::int64_t userId) {
    std::vector<Text> ids;
    if (const Text own = GetSocialId(services, userId); !own.empty())
        for (const std::string& id : services.Network->GetFriends(own))
            if (services.Identities.FindUser(Provider, id))
                ids.push_back(id);
    return ids;
}

bool HasInvitedAll(Services& services, std::int64_t userId) {
    const Text id = GetSocialId(services, userId);
    const std::size_t invitedCount = services.Network->GetInvited(id).size();
    return invitedCount > 0 && invitedCount >= services.Network->GetInvitable(id).size();
}

}  // namespace bingo
