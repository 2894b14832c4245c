#pragma once
#include "online/request/Route.h"

namespace bingo {

// What "X-Client-Type" and the health check call a client.
struct ClientType {
    static constexpr auto Unknown = "Unknown";
    static constexpr auto Editor = "Editor";
    static constexpr auto Ios = "Ios";
    static constexpr auto AndroidGoogle = "AndroidGoogle";
    static constexpr auto AndroidAmazon = "AndroidAmazon";
    static constexpr auto Steam = "Steam";
};

struct ClientSupportResult {
    static constexpr auto Invalid = "Invalid";
    static constexpr auto ErrorClientTypeNotSupported = "ErrorClientTypeNotSupported";
    static constexpr auto ErrorClientTypeUnrecognized = "ErrorClientTypeUnrecognized";
    static constexpr auto Ok = "Ok";
    static constexpr auto NeedsUpgrade = "NeedsUpgrade";
};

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
