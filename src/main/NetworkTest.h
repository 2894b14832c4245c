#pragma once
#include <functional>
#include <list>
#include <vector>

#include "foundation/Clock.h"
#include "foundation/fields/Convert.h"
#include "online/request/ApplicationCode.h"
#include "platform/system/Web.h"

namespace bingo {

// The way between a game and its server, on which a test lets things go wrong:
//
//     Network.Refuse("/bnMatchStart", ApplicationCode::HttpServerInternalError);
//     Network.LoseAnswer("/bundles/*").Times = NetworkTest::Always;
//     Network.Alter<BnStartRequest>([](BnStartResponse& answer) { answer.userData = nullptr; });
//
// Each befalls the next call of that path, also when the game sends it again at once. Several for one path
// take turns, in their order.
class NetworkTest : public IWebClient {
  public:
    using Answerer = std::function<WebResponse(const WebRequest& request)>;
    NetworkTest(const Clock& clock, Answerer server) : _clock(clock), _server(std::move(server)) {}

    static constexpr int Always = INT32_MAX;
    struct Mishap {
        std::string Path;  // a * stands for anything
        Answerer Answer;
        double DelaySeconds = 0;
        int Times = 1;
        std::string LastLost = "";  // the name of a call
    };
    Mishap& Refuse(std::string path, ApplicationCode code = ApplicationCode::HttpServerInternalError);
    Mishap& LoseRequest(std::string path);            // the server never hears of it
    Mishap& LoseAnswer(std::string path);             // it has done what was asked
    Mishap& Delay(std::string path, double seconds);  // the answer; the game gives up after 30
    Mishap& Alter(std::string path, std::function<void(std::string& body)> change);
    template <class Request>
    Mishap& Alter(std::function<void(typename Request::Route::Answer& answer)> change) {
        return Alter(Request::Route::Path, [change](std::string& body) {
            auto answer = FromJson<typename Request::Route::Answer>(body);
            change(answer);
            body = ToJson(answer);
        });
    }
    void Mend() { _mishaps.clear(); }

    // All that the game has sent, and what it got. A call that it sends again at once is listed once.
    struct Exchange {
        std::string Path;
        WebRequest Request;
        WebResponse Response;
    };
    std::vector<Exchange> Log;
    int Count(const std::string& path) const;
    const Exchange& Last(const std::string& path) const;  // throws when there is none
    template <class Request>
    Request LastRequest() const {
        return FromJson<Request>(Last(Request::Route::Path).Request.Body);
    }
    template <class Request>
    Request::Route::Answer LastAnswer() const {
        return FromJson<typename Request::Route::Answer>(Last(Request::Route::Path).Response.Body);
    }

    std::shared_ptr<const WebResponse> Send(WebRequest request) override;
    void Step();  // late answers arrive

  private:
    struct LateAnswer {
        double Due;
        std::shared_ptr<WebResponse> Awaited;
        WebResponse Response;
    };

    const Clock& _clock;
    Answerer _server;
    std::list<Mishap> _mishaps;
    std::list<LateAnswer> _late;
};

}  // namespace bingo
