#pragma once
#include "online/records/HealthCheck.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class AccountClient;
class RequestFactory;

// The first call of a run. It brings the time of the services, and the salt for the login that follows.
class HealthcheckClient {
  public:
    HealthcheckClient(AccountClient& accounts, const Clock& clock, RequestFactory& factory)
        : _accounts(accounts), _clock(clock), _factory(factory) {}

    ServiceRequest<HealthcheckResponse> CheckServerHealth(const Text& clientType, const Text& clientVersion,
                                                          const Text& userId);

    // By the last check. Before the first and after one that failed they are absent, or "Invalid".
    const std::optional<HealthcheckResponse>& Healthcheck() const { return _healthcheck; }
    std::string ClientSupport() const;
    std::optional<Date> ProjectedServerTime() const;  // carried on by the clock of the device

  private:
    AccountClient& _accounts;
    const Clock& _clock;
    RequestFactory& _factory;
    std::optional<HealthcheckResponse> _healthcheck;
    Date _healthcheckReceiveDate;
};

}  // namespace bingo
