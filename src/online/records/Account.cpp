#include "online/records/Account.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(ExternalAuthentication, provider, id, token)
FIELDS(UserDiscovery, accountSecret)
FIELDS(SaveGameDescription, lastModifiedOn, saveGameData)
FIELDS(LoginResponse, result, sessionToken, relativeSessionTokenExpiry, user, userId, discovery)
FIELDS(CreateUserRequest, displayName, externalAuth, forceMove)
FIELDS(LoginUserRequest, createAccountIfNotExists, userId, sha1SecretSalt, accountSecret, externalAuth,
       authToLink, email, password)
FIELDS(LogoutUserRequest)
FIELDS(GetUserResponse, result, user, userId, saveGameDesc, discovery)
FIELDS(GetUserRequest, email, password)
FIELDS(LinkExternalIdentityResult, result, existingUserWithExternalIdentity, saveGameDesc, externalIdentity)
FIELDS(LinkExternalIdentityResponse, results, user)
FIELDS(LinkExternalIdentityRequest, allowMove, displayName, extIdentities)
FIELDS(UnlinkExternalIdentityResult, result, provider)
FIELDS(UnlinkExternalIdentityResponse, results, user)
FIELDS(UnlinkExternalIdentityRequest, externalIdentities)
FIELDS(UpdateMeResponse, displayNameChangeResult, userNameChangeResult, user, errorMessage)
FIELDS(UpdateMeRequest, displayName, email, password, usernamePrefix)
FIELDS(ResetPasswordRequest, email)

}  // namespace bingo
