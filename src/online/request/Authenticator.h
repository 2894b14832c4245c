#pragma once
#include "foundation/fields/Values.h"
#include "online/records/TextConstants.h"
#include "platform/system/Web.h"

namespace bingo {

// Tells the services who calls. It never changes: a new session means a new one.
class IAuthenticator {
  public:
    virtual ~IAuthenticator() = default;
    virtual void Authenticate(HeaderMap& headers, Date now) const = 0;

    std::string UserId;
    std::string UserToken;
    Date SessionStart;
    Date SessionExpiry;
};

// Nobody yet.
class AuthenticatorNone : public IAuthenticator {
  public:
    void Authenticate(HeaderMap&, Date) const override {}
};

TEXTS(AuthProvider, Facebook, TencentWeibo, TencentQQ, SinaWeibo, Qihoo360, AppsOn);

// Someone whom an AuthProvider knows.
class AuthenticatorExternal : public IAuthenticator {
  public:
    AuthenticatorExternal(std::string provider, std::string userId, std::string token);
    void Authenticate(HeaderMap& headers, Date now) const override;

  private:
    std::string _provider;
};

// A session of our own services. Five minutes before its end it asks for the next one, with each request
// until an answer brings it.
class AuthenticatorZelta : public IAuthenticator {
  public:
    // The user token is the secret of the account.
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

// How long a session lasts: "01:30", "2.00:00:00".
std::optional<TimeSpan> DurationFromText(std::string_view text);

// Proves a secret without sending it.
std::string ToProof(std::string_view secret, std::string_view salt);

}  // namespace bingo
