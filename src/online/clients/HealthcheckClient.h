#pragma once
#include "online/records/HealthCheck.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class AccountClient;
class RequestFactory;

// The health check, which comes before the login. Sets the clock to the services' time, and gets the salt for
// the login.
class HealthcheckClient {
  public:
    HealthcheckClient(AccountClient& accounts, Clock& clock, RequestFactory& factory)
        : _accounts(accounts), _clock(clock), _factory(factory) {}

    ServiceRequest<HealthcheckResponse> CheckServerHealth(const Text& clientType, const Text& clientVersion,
                                                          const Text& userId);

    // Results of the last check. Absent or "Invalid" before the first check and after a failed one.
    const std::optional<HealthcheckResponse>& Healthcheck() const { return _healthcheck; }
    std::string ClientSupport() const;
    std::optional<Date> ProjectedServerTime() const;  // ServerNow, but absent if the services sent no time

  private:
    AccountClient& _accounts;
    Clock& _clock;
    RequestFactory& _factory;
    std::optional<HealthcheckResponse> _healthcheck;
};

}  // namespace bingo
