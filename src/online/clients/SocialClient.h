#pragma once
#include "online/records/ExternalIdentity.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class RequestFactory;

// Finds out which friends at other services play this game, too.
class SocialClient {
  public:
    explicit SocialClient(RequestFactory& factory) : _factory(factory) {}

    ServiceRequest<UserInfoByExternalIdentityResponse> ReportFriends(
        const List<ExternalIdentityLookup>& friends);

  private:
    RequestFactory& _factory;
};

}  // namespace bingo
