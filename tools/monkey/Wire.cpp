#include "tools/monkey/Wire.h"

namespace bingo {

// The server signs the address that the game has asked, so it must not learn of the other one.
WebResponse Wire::Ask(WebRequest request) {
    const auto host = request.Url.find("//") + 2, path = request.Url.find('/', host);
    request.Headers["Host"] = request.Url.substr(host, path - host);
    request.Url.replace(0, path, Line.Url());
    const std::shared_ptr<const WebResponse> response = _web.Send(std::move(request));
    _web.Wait();
    return *response;
}

}  // namespace bingo
