#include "online/clients/HealthcheckClient.h"

#include "online/clients/AccountClient.h"
#include "online/request/RequestFactory.h"

namespace bingo {

ServiceRequest<HealthcheckResponse> HealthcheckClient::CheckServerHealth(const Text& clientType,
                                                                         const Text& clientVersion,
                                                                         const Text& userId) {
    return _factory.Call(HealthcheckRequest{clientType, clientVersion, userId})
        .WithSuccessHandler([this, userId](const HealthcheckResponse& response) {
            _healthcheck = response;
            if (response.serverTime != FirstDate)  // FirstDate stands for an absent time
                _clock.SetServerNow(response.serverTime);
            _accounts.UpdateUserSalt(userId, response.loginSalt);
        })
        .WithFailureHandler([this](const RequestInfo& failure) {
            _healthcheck.reset();
            // The player only sees a code, but a wrong certificate or secret is for the operator to mend.
            const bool hasResponse = !failure.ResponseHeaders.empty();
            const std::string& reason = hasResponse ? failure.Description : failure.ServerResponse;
            if (!reason.empty())
                LogWarning("The services can't be used: " + reason);
            return false;
        });
}

std::string HealthcheckClient::ClientSupport() const {
    return _healthcheck ? _healthcheck->clientSupport : ClientSupportResult::Invalid;
}

std::optional<Date> HealthcheckClient::ProjectedServerTime() const {
    const bool isKnown = _healthcheck && _healthcheck->serverTime != FirstDate;
    return isKnown ? std::optional(_clock.ServerNow()) : std::nullopt;
}

}  // namespace bingo
