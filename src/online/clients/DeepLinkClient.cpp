#include "online/clients/DeepLinkClient.h"

#include "online/request/RequestFactory.h"

namespace bingo {

ServiceRequest<ClickResponse> DeepLinkClient::Click(const Text& ukey) {
    return _factory.Call(ClickRequest{ukey});
}

}  // namespace bingo
