#pragma once
#include "foundation/fields/Values.h"
#include "online/records/TextConstants.h"
#include "platform/system/Web.h"

namespace bingo {

// Identifies the user in the headers of a request. Constant once in use: a new session needs a new
// authenticator.
class IAuthenticator {
  public:
    virtual ~IAuthenticator() = default;
    virtual void Authenticate(HeaderMap& headers, Date now) const = 0;

    std::string UserId;
    std::string UserToken;
    Date SessionStart;
    Date SessionExpiry;
};

// Adds no headers: nobody is logged in.
class AuthenticatorNone : public IAuthenticator {
  public:
    void Authenticate(HeaderMap&, Date) const override {}
};

TEXTS(AuthProvider, Facebook, TencentWeibo, TencentQQ, SinaWeibo, Qihoo360, AppsOn);

// A user known to an AuthProvider.
class AuthenticatorExternal : public IAuthenticator {
  public:
    AuthenticatorExternal(std::string provider, std::string userId, std::string token);
    void Authenticate(HeaderMap& headers, Date now) const override;

  private:
    std::string _provider;
};

// A session of our own services. From five minutes before its end, each request asks for a new session until
// a response contains one.
class AuthenticatorZelta : public IAuthenticator {
  public:
    // userToken is the secret of the account.
    AuthenticatorZelta(std::string userId, std::string userToken, std::string sessionToken,
                       std::string renewalSalt, Date now, TimeSpan duration);
    void Authenticate(HeaderMap& headers, Date now) const override;

  private:
    std::string _sessionToken;
    std::string _renewalSalt;
};

// A session as the services see it.
struct ZvrSession {
    std::int64_t UserId = 0;
    std::string SessionToken;

    bool IsAdmin() const { return UserId >= 1 && UserId <= 99; }
    void Clear() { *this = {}; }
};

// Parses the duration of a session, such as "01:30" or "2.00:00:00" for two days.
std::optional<TimeSpan> DurationFromText(std::string_view text);

// Returns a hash that proves the secret without revealing it.
std::string ToProof(std::string_view secret, std::string_view salt);

}  // namespace bingo
