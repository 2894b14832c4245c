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
            _healthcheckReceiveDate = _clock.UtcNow();
            _accounts.UpdateUserSalt(userId, response.loginSalt);
        })
        .WithFailureHandler([this](const RequestInfo&) {
            _healthcheck.reset();
            return false;
        });
}

std::string HealthcheckClient::ClientSupport() const {
    return _healthcheck ? _healthcheck->clientSupport : ClientSupportResult::Invalid;
}

std::optional<Date> HealthcheckClient::ProjectedServerTime() const {
    if (!_healthcheck || _healthcheck->serverTime == FirstDate)  // an answer that told no time
        return std::nullopt;
    return _healthcheck->serverTime + (_clock.UtcNow() - _healthcheckReceiveDate);
}

}  // namespace bingo
