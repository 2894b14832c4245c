#pragma once
#include "foundation/fields/Fields.h"
#include "online/records/ExternalIdentity.h"
#include "online/records/UserDto.h"
#include "online/request/Route.h"

namespace bingo {

// These records contain passwords, account secrets and tokens. Keep them out of logs and error reports.

struct ExternalAuthentication {
    Text provider;  // an ExternalIdentityProvider
    Text id;
    Text token;
};

struct UserDiscovery {
    Text accountSecret;  // for later logins from this device
};
struct SaveGameDescription {
    Date lastModifiedOn;
    Text saveGameData;
};

struct LoginResponse {
    struct Result {
        static constexpr auto Undefined = "Undefined";
        static constexpr auto Success = "Success";
        static constexpr auto FailureInvalidLogin = "Failure_Invalid_Login";
        static constexpr auto FailureInvalidAccountSecret = "Failure_Invalid_Account_Secret";
        static constexpr auto FailureInvalidZARNAuthentication = "Failure_Invalid_ZARN_Authentication";
        static constexpr auto FailureInvalidFacebookAccessToken = "Failure_Invalid_Facebook_Access_Token";
        static constexpr auto FailureInvalidQihoo360AccessToken = "Failure_Invalid_Qihoo360_Access_Token";
        static constexpr auto FailureInvalidSinaWeiboAccessToken = "Failure_Invalid_Sina_Weibo_Access_Token";
        static constexpr auto FailureInvalidTencentQQAccessToken = "Failure_Invalid_Tencent_QQ_Access_Token";
        static constexpr auto FailureInvalidTencentWeiboAccessToken =
            "Failure_Invalid_Tencent_Weibo_Access_Token";
        static constexpr auto FailureInvalidSteamAccessToken = "Failure_Invalid_Steam_Access_Token";
    };
    Text result;
    Text sessionToken;
    Text relativeSessionTokenExpiry;  // a duration, such as "01:30:00"
    std::shared_ptr<UserDto> user;
    Text userId;
    std::shared_ptr<UserDiscovery> discovery;
};
struct CreateUserRequest {
    using Route = Post<"/users", LoginResponse, Access::Open>;
    Text displayName;
    List<ExternalAuthentication> externalAuth;
    bool forceMove = false;
};
// Identifies the user by userId and proof, by email and password, or by externalAuth, perhaps with
// accountSecret.
struct LoginUserRequest {
    using Route = Post<"/login", LoginResponse, Access::Open>;
    bool createAccountIfNotExists = false;  // the game sends it in the query, which takes precedence
    Text userId;
    Text sha1SecretSalt;  // proves that the device knows the account's secret
    Text accountSecret;
    std::shared_ptr<ExternalAuthentication> externalAuth;
    List<ExternalAuthentication> authToLink;
    Text email;
    Text password;
};
struct LogoutUserRequest {
    using Route = Post<"/logout", NoResponse>;
};

struct GetUserResponse {
    struct Result {
        static constexpr auto Undefined = "Undefined";
        static constexpr auto Success = "Success";
        static constexpr auto FailureUnknown = "Failure_Unknown";
        static constexpr auto FailureUnauthorized = "Failure_Unauthorized";
    };
    Text result;
    std::shared_ptr<UserDto> user;
    Text userId;
    std::shared_ptr<SaveGameDescription> saveGameDesc;
    std::shared_ptr<UserDiscovery> discovery;
};
struct GetUserRequest {
    using Route = Post<"/getuser", GetUserResponse, Access::Open>;
    Text email;
    Text password;
};

ENUM(LinkIdentityResult, SUCCESS, AUTHENTICATION_FAILED, ACCOUNT_ALREADY_IN_USE, INVALID_EMAIL_ADDRESS)

struct LinkExternalIdentityResult {
    using Result = LinkIdentityResult;
    Result result = Result::SUCCESS;
    std::shared_ptr<UserDto> existingUserWithExternalIdentity;  // the user who already has this identity
    std::shared_ptr<SaveGameDescription> saveGameDesc;
    std::shared_ptr<ExternalAuthentication> externalIdentity;
};
struct LinkExternalIdentityResponse {
    List<LinkExternalIdentityResult> results;
    std::shared_ptr<UserDto> user;
};
struct LinkExternalIdentityRequest {
    using Route = Post<"/users/me/link", LinkExternalIdentityResponse>;
    bool allowMove = false;
    Text displayName;
    List<ExternalAuthentication> extIdentities;
};

ENUM(UnlinkIdentityResult, SUCCESS, SUCCESS_NOT_LINKED, FAILURE_UNKNOWN)

struct UnlinkExternalIdentityResult {
    using Result = UnlinkIdentityResult;
    Result result = Result::SUCCESS;
    Text provider;
};
struct UnlinkExternalIdentityResponse {
    List<UnlinkExternalIdentityResult> results;
    std::shared_ptr<UserDto> user;
};
struct UnlinkExternalIdentityRequest {
    using Route = Post<"/users/me/unlink", UnlinkExternalIdentityResponse>;
    List<ExternalIdentityLookup> externalIdentities;
};

ENUM(DisplayNameResult, UNDEFINED, SUCCESS, ERROR_INVALID_DISPLAY_NAME, ERROR_PROFANE_DISPLAY_NAME)
ENUM(UserNameResult, UNDEFINED, SUCCESS, ERROR_INVALID_USER_NAME, ERROR_PROFANE_USER_NAME,
     ERROR_IMMUTABLE_USER_NAME, ERROR_UNAVAILABLE_USER_NAME)

struct UpdateMeResponse {
    DisplayNameResult displayNameChangeResult = DisplayNameResult::UNDEFINED;
    UserNameResult userNameChangeResult = UserNameResult::UNDEFINED;
    std::shared_ptr<UserDto> user;
    Text errorMessage;
};
struct UpdateMeRequest {
    using Route = Post<"/users/me", UpdateMeResponse>;
    Text displayName;
    Text email;
    Text password;
    Text usernamePrefix;
};
struct ResetPasswordRequest {
    using Route = Post<"/users/me/ResetPassword", NoResponse, Access::Open>;  // also before the login
    Text email;
};

}  // namespace bingo
