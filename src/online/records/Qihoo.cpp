#include "online/records/Qihoo.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(QihooGetAccessTokenResponse, access_token, expires_in, refresh_token, scope, error_code)
FIELDS(QihooGetAccessTokenRequest, code)
FIELDS(QihooGetUserInfoResponse, id, name, avatar, sex, area, nick, error_code)
FIELDS(QihooGetUserInfoRequest, access_token, fields)
FIELDS(QihooRefreshAccessTokenResponse, access_token, expires_in, refresh_token, scope, error_code)
FIELDS(QihooRefreshAccessTokenRequest, refresh_token)

}  // namespace bingo
