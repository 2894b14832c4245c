#pragma once
#include "online/records/DeepLink.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class RequestFactory;

// Follows a link. The response says where it leads, and what it grants; callers must apply the outputs.
class DeepLinkClient {
  public:
    explicit DeepLinkClient(RequestFactory& factory) : _factory(factory) {}

    ServiceRequest<ClickResponse> Click(const Text& ukey);

  private:
    RequestFactory& _factory;
};

}  // namespace bingo
