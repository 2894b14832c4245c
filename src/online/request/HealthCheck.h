#pragma once
#include "online/request/Route.h"
#include "online/request/TextConstants.h"

namespace bingo {

// What "X-Client-Type" and the health check call a client.
TEXTS(ClientType, Unknown, Editor, Ios, AndroidGoogle, AndroidAmazon, Steam);
TEXTS(ClientSupportResult, Invalid, ErrorClientTypeNotSupported, ErrorClientTypeUnrecognized, Ok,
      NeedsUpgrade);

// Each key has its value at the same place in the other list.
struct ConfigDto {
    List<Text> Keys;
    List<Text> Values;
};

struct HealthcheckResponse {
    Date serverTime;
    int serverBuildNumber = 0;
    Text yourClientType;
    int yourClientTypeMinVersion = 0;
    Text yourClientVersion;
    Text clientSupport;  // a ClientSupportResult
    Text loginSalt;      // of the user who asked
    Text clusterName;
    Text dbName;
    std::shared_ptr<ConfigDto> config;  // goes before the configuration of the game
};
struct HealthcheckRequest {
    using Route = Get<"/healthcheck", HealthcheckResponse, Access::Open>;
    Text clientType;
    Text clientVersion;
    Text salt_userId;
};

struct SupportedClientVersion {
    Text ClientType;
    int MinVersion = 0;
};
struct GetSupportedVersionsResponse {
    List<SupportedClientVersion> supportedVersions;
};
struct GetSupportedVersionsRequest {
    using Route = Get<"/versions", GetSupportedVersionsResponse, Access::Open>;
};

}  // namespace bingo
