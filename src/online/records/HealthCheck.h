#pragma once
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

struct UserDto;

// The names of clients in "X-Client-Type" and in the health check.
TEXTS(ClientType, Unknown, Editor, Ios, AndroidGoogle, AndroidAmazon, Steam);
TEXTS(ClientSupportResult, Invalid, ErrorClientTypeNotSupported, ErrorClientTypeUnrecognized, Ok,
      NeedsUpgrade);

// Parallel lists: each key has the value at the same index.
struct ConfigDto {
    List<Text> Keys;
    List<Text> Values;
};

struct HealthcheckResponse {
    Date serverTime;
    std::int32_t serverBuildNumber = 0;
    Text yourClientType;
    std::int32_t yourClientTypeMinVersion = 0;
    Text yourClientVersion;
    Text clientSupport;  // a ClientSupportResult
    Text loginSalt;      // of the user in salt_userId
    Text clusterName;
    Text dbName;
    std::shared_ptr<ConfigDto> config;  // overrides the built-in configuration
};
struct HealthcheckRequest {
    using Route = Get<"/healthcheck", HealthcheckResponse, Access::Open>;
    Text clientType;
    Text clientVersion;
    Text salt_userId;
};

struct SupportedClientVersion {
    Text ClientType;
    std::int32_t MinVersion = 0;
};
std::string ToString(const SupportedClientVersion& version);

struct GetSupportedVersionsResponse {
    List<SupportedClientVersion> supportedVersions;
};
struct GetSupportedVersionsRequest {
    using Route = Get<"/versions", GetSupportedVersionsResponse, Access::Open>;
};

struct UserSessionDto {
    Text sessionToken;
    Date sessionTokenExpiry;
    std::shared_ptr<UserDto> user;
    Text userId;
};
struct ValidateSessionTokenResponse {
    bool isValid = false;
    std::shared_ptr<UserSessionDto> session;
};
struct ValidateSessionTokenRequest {
    using Route = Post<"/validateSession", ValidateSessionTokenResponse, Access::Open>;
    Text sessionToken;
};

}  // namespace bingo
