#pragma once
#include <functional>
#include <stdexcept>

#include "foundation/Random.h"
#include "online/ServerOptions.h"
#include "online/request/ApplicationCode.h"
#include "online/request/Route.h"
#include "online/request/TamperProofing.h"
#include "platform/system/Web.h"
#include "server/CallLog.h"
#include "server/Identities.h"
#include "server/Items.h"
#include "server/ServerContent.h"
#include "server/SocialNetwork.h"
#include "server/Users.h"

namespace bingo {

// Who asks. Where no session is needed, it may be nobody: 0.
struct Caller {
    std::int64_t Id = 0;
    std::string SessionToken;
    std::string ServerUrl;  // by which he knows us: the port changes with each start
    std::string CallName;   // which his game has given this call; empty when it has none
    std::string Progress;   // as his game knows it, see XProgress; empty when it doesn't say
};

// A site answers all that is asked under its path, by rules of its own: no route, session or checksum.
struct SiteRequest {
    const WebRequest& Web;
    std::string SiteUrl;    // as it was asked, with its last slash
    std::string_view Path;  // from there on. Both are still escaped
    std::string_view Query;

    std::string GetValue(std::string_view name) const;  // of the query; empty when there is none
};
struct SiteFile {
    static constexpr auto Html = "text/html; charset=utf-8", Png = "image/png";
    std::string Body;
    const char* ContentType = "application/json";
};

// One that lies directly in that folder of the content. Refuses all other names.
std::string ReadContentFile(const std::string& folder, std::string_view name);

// Thrown by a service that won't do what it is asked. All that the request has changed is undone.
struct Refusal : std::runtime_error {
    Refusal(ApplicationCode code, const std::string& description)
        : std::runtime_error(description), Code(code) {}
    ApplicationCode Code;
};

// The online services on one machine. They know all routes of the game, and answer those that have a service:
//
//     services.On<ClickRequest>([&services](const ClickRequest& click, const Caller& user) {
//         return ClickResponse{…};
//     });
//
// Requests come one at a time, and each is one transaction, committed before its answer leaves. One with a
// name counts once, however often it comes.
class Services : public IWebClient {
  public:
    Services(std::string secret, const Clock& clock, ServerOptions options = {},
             std::shared_ptr<const ServerContent> content = ServerContent::Shipped());

    const ServerOptions Options;
    const std::shared_ptr<const ServerContent> Content;
    const Clock& Time;
    SystemRandom Chance;  // of the game; secrets come from MakeSecret
    Database Db;
    CallLog Calls{Db};
    bingo::Users Users{Db, Time};
    bingo::Identities Identities{Db};
    bingo::Items Items{Db, Time, *Content};
    std::unique_ptr<ISocialNetwork> Network;
    std::map<std::string, std::function<SiteFile(const SiteRequest&)>> Sites;  // by their path: "/bundles/"

    template <class Request>
    using AnswerTo = typename Request::Route::Answer;

    template <class Request>
    void On(auto service) {
        _services[&TypeOf<Request>] = {
            .Serve =
                [service](const void* request, const Caller& user, void* answer) {
                    if constexpr (std::same_as<AnswerTo<Request>, NoResponse>)
                        service(*static_cast<const Request*>(request), user);
                    else
                        *static_cast<AnswerTo<Request>*>(answer) =
                            service(*static_cast<const Request*>(request), user);
                },
            .ServeAsJson =
                [this](const RecordReader& read, const Caller& user) {
                    Request request;
                    read(TypeOf<Request>(), &request);
                    const AnswerTo<Request> answer = Ask(request, user);
                    return std::same_as<AnswerTo<Request>, NoResponse> ? "" : ToJson(answer);
                }};
    }

    // One service asks another, or a test does. A refusal is thrown on.
    template <class Request>
    AnswerTo<Request> Ask(const Request& request, const Caller& user = {}) {
        AnswerTo<Request> answer;
        Db.Transact([&] { _services.at(&TypeOf<Request>).Serve(&request, user, &answer); });
        return answer;
    }

    // A part of the start or of a batch: no answer where there is no request.
    template <class Request>
    std::shared_ptr<AnswerTo<Request>> AskPart(const std::shared_ptr<Request>& request, const Caller& user) {
        return request ? std::make_shared<AnswerTo<Request>>(Ask(*request, user)) : nullptr;
    }

    WebResponse Answer(const WebRequest& request);

    // For a game in the same process.
    std::shared_ptr<const WebResponse> Send(WebRequest request) override {
        return std::make_shared<WebResponse>(Answer(request));
    }

  private:
    using RecordReader = std::function<void(const TypeEntry& type, void* record)>;
    struct AnyService {
        std::function<void(const void* request, const Caller& user, void* answer)> Serve;
        std::function<std::string(const RecordReader& read, const Caller& user)> ServeAsJson;
    };

    std::string Serve(const WebRequest& request, HeaderMap& answer);
    std::string ServeOnce(Access who, const Caller& user, const std::function<std::string()>& serve);
    Caller Identify(const HeaderMap& request, HeaderMap& answer);

    TamperProofing _signer;
    std::map<TypeGetter, AnyService> _services;  // by the type of the request
};

}  // namespace bingo
