#pragma once
#include "online/records/HealthCheck.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class AccountClient;
class RequestFactory;

// The first call of a run. It sets the clock to the time of the services, and brings the salt for the login
// that follows.
class HealthcheckClient {
  public:
    HealthcheckClient(AccountClient& accounts, Clock& clock, RequestFactory& factory)
        : _accounts(accounts), _clock(clock), _factory(factory) {}

    ServiceRequest<HealthcheckResponse> CheckServerHealth(const Text& clientType, const Text& clientVersion,
                                                          const Text& userId);

    // By the last check. Before the first and after one that failed they are absent, or "Invalid".
    const std::optional<HealthcheckResponse>& Healthcheck() const { return _healthcheck; }
    std::string ClientSupport() const;
    std::optional<Date> ProjectedServerTime() const;  // for those who must know whether it was told

  private:
    AccountClient& _accounts;
    Clock& _clock;
    RequestFactory& _factory;
    std::optional<HealthcheckResponse> _healthcheck;
};

}  // namespace bingo
