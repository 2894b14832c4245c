#include "online/request/Authenticator.h"

#include <algorithm>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Bytes.h"
#include "foundation/saving/Hash.h"
#include "online/request/Headers.h"

namespace bingo {

AuthenticatorExternal::AuthenticatorExternal(std::string provider, std::string userId, std::string token)
    : _provider(std::move(provider)) {
    UserId = std::move(userId);
    UserToken = std::move(token);
}

void AuthenticatorExternal::Authenticate(HeaderMap& headers, Date) const {
    headers[Headers::XExtAuthProvider] = _provider;
    headers[Headers::XExtAuthUid] = UserId;
    headers[Headers::XExtAuthToken] = UserToken;
}

AuthenticatorZelta::AuthenticatorZelta(std::string userId, std::string userToken, std::string sessionToken,
                                       std::string renewalSalt, Date now, TimeSpan duration)
    : _sessionToken(std::move(sessionToken)), _renewalSalt(std::move(renewalSalt)) {
    UserId = std::move(userId);
    UserToken = std::move(userToken);
    SessionStart = now;
    SessionExpiry = now + duration;
}

void AuthenticatorZelta::Authenticate(HeaderMap& headers, Date now) const {
    if (now + std::chrono::minutes(5) <= SessionExpiry) {
        headers[Headers::XSessionToken] = _sessionToken;
        return;
    }
    headers[Headers::XRenewSessionUid] = UserId;
    headers[Headers::XRenewSessionToken] = ToProof(UserToken, _renewalSalt);
}

std::optional<TimeSpan> DurationFromText(std::string_view text) {
    if (text.find_first_not_of("0123456789.:") != text.npos)
        return {};
    std::optional<int> days = 0;
    if (const auto dot = text.find('.'); dot < text.find(':')) {
        days = FromText<int>(text.substr(0, dot));
        text.remove_prefix(dot + 1);
    }
    Date time;  // on the first day of year 1, so its ticks are the duration
    if (!days || !DateFromText("0001-01-01T" + std::string(text), time))
        return {};
    constexpr int Forever = 1'000'000;  // limits the duration, so that the expiry fits into a Date
    return std::chrono::days(std::min(*days, Forever)) + TimeSpan(time.Ticks);
}

std::string ToProof(std::string_view secret, std::string_view salt) {
    return ToBase64(Sha1Hash(std::string(secret).append(salt)));
}

}  // namespace bingo
