#include "online/records/UserDto.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(UserInfo, id, username, displayName, avatar)
FIELDS(UserDto, BASE(UserInfo), zarnUserId, lastDeviceUniqueId, accountStatus, email, firstName, lastName,
       facebookUserId, gamecenterUserId, googleplayUserId, tencentWeiboUserId, tencentQQUserId,
       sinaWeiboUserId, qihoo360UserId, steamUserId, createdOn, lastModifiedOn, secretSalt, isPasswordSet)

}  // namespace bingo
