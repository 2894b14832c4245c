#pragma once
#include "online/records/ExternalIdentity.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class RequestFactory;

// Asks which of the player's friends at other services play too.
class SocialClient {
  public:
    explicit SocialClient(RequestFactory& factory) : _factory(factory) {}

    ServiceRequest<UserInfoByExternalIdentityResponse> ReportFriends(
        const List<ExternalIdentityLookup>& friends);

  private:
    RequestFactory& _factory;
};

}  // namespace bingo
