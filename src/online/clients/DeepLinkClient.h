#pragma once
#include "online/records/DeepLink.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class RequestFactory;

// Asks where a link leads, and what it gives.
class DeepLinkClient {
  public:
    explicit DeepLinkClient(RequestFactory& factory) : _factory(factory) {}

    ServiceRequest<ClickResponse> Click(const Text& ukey);

  private:
    RequestFactory& _factory;
};

}  // namespace bingo
