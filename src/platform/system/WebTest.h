#pragma once
#include <vector>

#include "platform/system/Web.h"

namespace bingo {

// A client whose responses are written by the test.
class WebClientTest : public IWebClient {
  public:
    struct Exchange {
        WebRequest Request;
        std::shared_ptr<WebResponse> Response;
        bool IsAborted() const { return Response.use_count() == 1; }
        void Respond(long status, std::string body, HeaderMap headers = {}) const {
            Response->Status = status;
            Response->Body = std::move(body);
            Response->Headers = std::move(headers);
            Response->IsDone = true;
        }
        void Fail(std::string error) const {
            Response->Error = std::move(error);
            Response->IsDone = true;
        }
    };
    std::vector<Exchange> Exchanges;  // in the order of sending

    std::shared_ptr<const WebResponse> Send(WebRequest request) override {
        Exchanges.push_back({std::move(request), std::make_shared<WebResponse>()});
        return Exchanges.back().Response;
    }
};

}  // namespace bingo
