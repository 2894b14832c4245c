#pragma once
#include "online/request/Route.h"

namespace bingo {

struct QihooGetAccessTokenResponse {
    Text access_token;
    Text expires_in;
    Text refresh_token;
    Text scope;
    Text error_code;
};
struct QihooGetAccessTokenRequest {
    using Route = Get<"/qihoo/access_token", QihooGetAccessTokenResponse, Access::Open>;
    Text code;
};

struct QihooGetUserInfoResponse {
    Text id;
    Text name;
    Text avatar;
    Text sex;
    Text area;
    Text nick;
    Text error_code;
};
struct QihooGetUserInfoRequest {
    using Route = Get<"/qihoo/user_info", QihooGetUserInfoResponse, Access::Open>;
    Text access_token;
    List<Text> fields;
};

struct QihooRefreshAccessTokenResponse {
    Text access_token;
    Text expires_in;
    Text refresh_token;
    Text scope;
    Text error_code;
};
struct QihooRefreshAccessTokenRequest {
    using Route = Get<"/qihoo/refresh_token", QihooRefreshAccessTokenResponse, Access::Open>;
    Text refresh_token;
};

}  // namespace bingo
