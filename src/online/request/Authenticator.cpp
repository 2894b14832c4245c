#include "online/request/Authenticator.h"

#include "foundation/Bytes.h"
#include "foundation/Convert.h"
#include "foundation/Hash.h"

namespace bingo {

AuthenticatorExternal::AuthenticatorExternal(std::string provider, std::string userId, std::string token)
    : _provider(std::move(provider)) {
    UserId = std::move(userId);
    UserToken = std::move(token);
}

void AuthenticatorExternal::Authenticate(HeaderMap& headers, Date) const {
    headers["X-Auth-Provider"] = _provider;
    headers["X-Auth-Uid"] = UserId;
    headers["X-Auth-Token"] = UserToken;
}

AuthenticatorZelta::AuthenticatorZelta(std::string userId, std::string userToken, std::string sessionToken,
                                       std::string renewalSalt, Date sessionExpiry)
    : _sessionToken(std::move(sessionToken)),
      _renewalSalt(std::move(renewalSalt)),
      _sessionExpiry(sessionExpiry) {
    UserId = std::move(userId);
    UserToken = std::move(userToken);
}

void AuthenticatorZelta::Authenticate(HeaderMap& headers, Date now) const {
    if (now + std::chrono::minutes(5) <= _sessionExpiry) {
        headers["X-Session-Token"] = _sessionToken;
        return;
    }
    headers["X-Session-Renew-Uid"] = UserId;
    headers["X-Session-Renew-Token"] = ToProof(UserToken, _renewalSalt);
}

std::optional<TimeSpan> DurationFromText(std::string_view text) {
    int days = 0;
    const auto dot = text.find('.');
    if (dot < text.find(':')) {
        if (!FromText(TypeOf<int>(), &days, text.substr(0, dot)))
            return {};
        text.remove_prefix(dot + 1);
    }
    Date time;  // of the first day that a date can name
    if (!DateFromText("0001-01-01T" + std::string(text), time))
        return {};
    return std::chrono::days(days) + TimeSpan(time.Ticks);
}

std::string ToProof(std::string_view secret, std::string_view salt) {
    return ToBase64(Sha1Hash(std::string(secret).append(salt)));
}

}  // namespace bingo
