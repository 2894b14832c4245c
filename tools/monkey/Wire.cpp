#include "tools/monkey/Wire.h"

namespace bingo {

// Keeps the original host, because the request's signature covers the address.
WebResponse Wire::Ask(WebRequest request) {
    const auto host = request.Url.find("//") + 2, path = request.Url.find('/', host);
    request.Headers["Host"] = request.Url.substr(host, path - host);
    request.Url.replace(0, path, Line.Url());
    const std::shared_ptr<const WebResponse> response = _web.Send(std::move(request));
    _web.Wait();
    return *response;
}

}  // namespace bingo
