#include "online/records/HealthCheck.h"

#include <fmt/format.h>

#include "foundation/fields/Fields.h"
#include "online/records/UserDto.h"

namespace bingo {

FIELDS(ConfigDto, Keys, Values)
FIELDS(HealthcheckResponse, serverTime, serverBuildNumber, yourClientType, yourClientTypeMinVersion,
       yourClientVersion, clientSupport, loginSalt, clusterName, dbName, config)
FIELDS(HealthcheckRequest, clientType, clientVersion, salt_userId)
FIELDS(SupportedClientVersion, ClientType, MinVersion)
FIELDS(GetSupportedVersionsResponse, supportedVersions)
FIELDS(GetSupportedVersionsRequest)
FIELDS(UserSessionDto, sessionToken, sessionTokenExpiry, user, userId)
FIELDS(ValidateSessionTokenResponse, isValid, session)
FIELDS(ValidateSessionTokenRequest, sessionToken)

std::string ToString(const SupportedClientVersion& version) {
    return fmt::format("SupportedClientVersion:{{ClientType:[{}];MinVersion:[{}]}}",
                       std::string_view(version.ClientType), version.MinVersion);
}

}  // namespace bingo
