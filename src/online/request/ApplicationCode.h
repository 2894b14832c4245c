#pragma once
#include "foundation/fields/Fields.h"

namespace bingo {

// How a request ended. Other HTTP statuses and codes of the services can occur, too.
ENUM(ApplicationCode, None = 0,

     // No response, or an unreadable one.
     HttpClientError = -100, HttpClientUnknownError = -101, HttpClientNullOrEmptyServerResponseError = -102,

     HttpOk = 200, HttpCreated = 201, HttpBadRequest = 400, HttpUnauthorized = 401, HttpForbidden = 403,
     HttpNotFound = 404, HttpMethodNotAllowed = 405, HttpNotAcceptable = 406, HttpRequestTimeout = 408,
     HttpGone = 410, HttpServerInternalError = 500, HttpServerNotImplemented = 501,
     HttpServerBadGateway = 502, HttpServerServiceUnavailable = 503, HttpServerGatewayTimeout = 504,

     SessionTokenRequired = 1000, SessionTokenInvalid = 1001, SessionTokenExpired = 1002,
     SessionRemoved = 1003,

     AccountsUserDoesNotExists = 10000, AccountsEmailTaken = 10005, AccountsEmailDoesNotExists = 10006,
     AccountsInvalidLogin = 10008, AccountsInvalidAccountSecret = 10011,
     AccountsExternalUserDoesNotExists = 10012,

     FacebookAccessTokenInvalid = 20001, PasswordInvalid = 20006, TencentWeiboAccessTokenInvalid = 20008,
     TencentQQAccessTokenInvalid = 20011, SinaWeiboAccessTokenInvalid = 20014,
     Qihoo360AccessTokenInvalid = 20017, SteamAccessTokenInvalid = 20020,

     MatchesInvalidMap = 50001, MatchesInvalidMatchType = 50002, MatchesInvalidMatch = 50003,
     MatchesInvalidMembership = 50004, MatchesInvalidReport = 50008, MatchesMapNotAllowed = 50009,

     IapInvalidProduct = 70001, IapInvalidPurchase = 70002)

std::string AsApplicationCodeString(ApplicationCode code);  // the name of the code, or its number

// Returns true if there was no readable response, or only an error such as gateways send. The services may
// still have carried out the request.
constexpr bool IsUnanswered(ApplicationCode code) {
    return code == ApplicationCode::HttpClientError || (code >= ApplicationCode::HttpServerBadGateway &&
                                                        code <= ApplicationCode::HttpServerGatewayTimeout);
}

// The body of a refusal.
struct FailedRequestResponse {
    int Status = 0;
    int ErrorCode = 0;
    Text Description;
};

}  // namespace bingo
