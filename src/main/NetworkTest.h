#pragma once
#include <functional>
#include <list>
#include <vector>

#include "foundation/Clock.h"
#include "foundation/fields/Convert.h"
#include "online/request/ApplicationCode.h"
#include "platform/system/Web.h"

namespace bingo {

// The network between a game and its server, on which tests can cause failures:
//
//     Network.Refuse("/bnMatchStart", ApplicationCode::HttpServerInternalError);
//     Network.LoseResponse("/bundles/*").Times = NetworkTest::Always;
//     Network.Alter<BnStartRequest>([](BnStartResponse& response) { response.userData = nullptr; });
//
// Each failure affects the next request to its path. If that request is lost, so is its immediate retry.
// Several failures for one path are used up in order.
class NetworkTest : public IWebClient {
  public:
    using Responder = std::function<WebResponse(const WebRequest& request)>;
    NetworkTest(const Clock& clock, Responder server) : _clock(clock), _server(std::move(server)) {}

    static constexpr int Always = INT32_MAX;
    struct Mishap {
        std::string Path;  // a * stands for anything
        Responder Respond;
        double DelaySeconds = 0;
        int Times = 1;
        std::string LastLost = "";  // name of a lost request, whose immediate retry is lost too
    };
    Mishap& Refuse(std::string path, ApplicationCode code = ApplicationCode::HttpServerInternalError);
    Mishap& LoseRequest(std::string path);            // the server gets nothing
    Mishap& LoseResponse(std::string path);           // the server has done its work
    Mishap& Delay(std::string path, double seconds);  // delays the response; the game waits at most 30 s
    Mishap& Alter(std::string path, std::function<void(std::string& body)> change);
    template <class Request>
    Mishap& Alter(std::function<void(typename Request::Route::Response& response)> change) {
        return Alter(Request::Route::Path, [change](std::string& body) {
            auto response = FromJson<typename Request::Route::Response>(body);
            change(response);
            body = ToJson(response);
        });
    }
    void Mend() { _mishaps.clear(); }

    // All requests of the game and their responses, without the immediate retries after the failures above.
    struct Exchange {
        std::string Path;
        WebRequest Request;
        WebResponse Response;
    };
    std::vector<Exchange> Log;
    int Count(const std::string& path) const;
    const Exchange& Last(const std::string& path) const;  // throws if there is none
    template <class Request>
    Request LastRequest() const {
        return FromJson<Request>(Last(Request::Route::Path).Request.Body);
    }
    template <class Request>
    Request::Route::Response LastResponse() const {
        return FromJson<typename Request::Route::Response>(Last(Request::Route::Path).Response.Body);
    }

    std::shared_ptr<const WebResponse> Send(WebRequest request) override;
    void Step();  // delivers late responses

  private:
    struct LateResponse {
        double Due;
        std::shared_ptr<WebResponse> Awaited;
        WebResponse Response;
    };

    const Clock& _clock;
    Responder _server;
    std::list<Mishap> _mishaps;
    std::list<LateResponse> _late;
};

}  // namespace bingo
