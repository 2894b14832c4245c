#pragma once
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

struct UserInfo;
struct UserDto;

// Identities of players, such as an e-mail address or an id at a social network. They serve to find friends
// and to link accounts.

TEXTS(ExternalIdentityProvider, Error, Email, Username, Facebook, GameCenter, GooglePlay, Quillmere,
      TencentWeibo, TencentQQ, SinaWeibo, Qihoo360, Steam);

struct ExternalIdentityLookup {
    Text provider;
    Text id;
};
struct ExternalIdentityDto {
    Text provider;
    Text id;
    std::shared_ptr<UserInfo> userInfo;
};
List<ExternalIdentityDto> GetExternalIdentities(const std::shared_ptr<UserDto>& user);

struct UserInfoByExternalIdentityResponse {
    List<ExternalIdentityDto> externalIdentities;  // only of players of this game
};
struct UserInfoByExternalIdentityRequest {
    using Route = Post<"/users/extUserInfo", UserInfoByExternalIdentityResponse>;
    List<ExternalIdentityLookup> lookups;
};

}  // namespace bingo
