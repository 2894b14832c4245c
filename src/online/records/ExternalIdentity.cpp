#include "online/records/ExternalIdentity.h"

#include "foundation/fields/Fields.h"
#include "online/records/UserDto.h"

namespace bingo {

FIELDS(ExternalIdentityLookup, provider, id)
FIELDS(ExternalIdentityDto, provider, id, userInfo)
FIELDS(UserInfoByExternalIdentityResponse, externalIdentities)
FIELDS(UserInfoByExternalIdentityRequest, lookups)

List<ExternalIdentityDto> GetExternalIdentities(const std::shared_ptr<UserDto>& user) {
    std::vector<ExternalIdentityDto> identities;
    const auto add = [&](const char* provider, const Text& id) {
        if (!id.IsAbsent())
            identities.push_back({provider, id, user});
    };
    if (user->isPasswordSet)
        add(ExternalIdentityProvider::Email, user->email);
    add(ExternalIdentityProvider::Facebook, user->facebookUserId);
    add(ExternalIdentityProvider::GameCenter, user->gamecenterUserId);
    add(ExternalIdentityProvider::GooglePlay, user->googleplayUserId);
    add(ExternalIdentityProvider::TencentWeibo, user->tencentWeiboUserId);
    add(ExternalIdentityProvider::SinaWeibo, user->sinaWeiboUserId);
    add(ExternalIdentityProvider::TencentQQ, user->tencentQQUserId);
    add(ExternalIdentityProvider::Qihoo360, user->qihoo360UserId);
    add(ExternalIdentityProvider::Steam, user->steamUserId);
    return identities;
}

}  // namespace bingo
