#pragma once
#include "foundation/fields/Fields.h"

namespace bingo {

ENUM(AccountStatus, New, Activated, Locked, Deactivated)

// The public data of a player.
struct UserInfo {
    Text id;
    Text username;
    Text displayName;
    Text avatar;
};

struct UserDto : UserInfo {
    std::int64_t zarnUserId = 0;
    Text lastDeviceUniqueId;
    std::int32_t accountStatus = 0;  // an AccountStatus
    Text email;
    Text firstName;
    Text lastName;
    Text facebookUserId;  // absent when not linked, as with the other providers
    Text gamecenterUserId;
    Text googleplayUserId;
    Text tencentWeiboUserId;
    Text tencentQQUserId;
    Text sinaWeiboUserId;
    Text qihoo360UserId;
    Text steamUserId;
    Date createdOn;
    Date lastModifiedOn;
    Text secretSalt;             // of the login proof
    bool isPasswordSet = false;  // can log in by e-mail address
};

}  // namespace bingo
