#include "online/request/HealthCheck.h"

#include "foundation/Fields.h"
#include "online/request/UserDto.h"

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

}  // namespace bingo
