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

// The user behind a request; Id is 0 without a session.
struct Caller {
    std::int64_t Id = 0;
    std::string SessionToken;
    std::string ServerUrl;  // as the game addressed it; may change with each start
    std::string CallName;   // the name that the game gave this request; empty if none
    std::string Progress;   // as the game knows it, see XProgress; empty if not sent
};

// A request to a site, which responds to everything under its path, without routes, sessions or checksums.
struct SiteRequest {
    const WebRequest& Web;
    std::string SiteUrl;    // as requested, including the trailing slash
    std::string_view Path;  // the part of the URL after SiteUrl; still escaped, as is Query
    std::string_view Query;

    std::string GetValue(std::string_view name) const;  // a query parameter, still escaped; empty if absent
};
struct SiteFile {
    static constexpr auto Html = "text/html; charset=utf-8", Png = "image/png";
    std::string Body;
    const char* ContentType = "application/json";
};

// Reads a file that lies directly in the given folder of the content. Refuses all other names, such as paths.
std::string ReadContentFile(const std::string& folder, std::string_view name);

// Thrown by a service to refuse a request, which undoes everything that the request has changed.
struct Refusal : std::runtime_error {
    Refusal(ApplicationCode code, const std::string& description)
        : std::runtime_error(description), Code(code) {}
    ApplicationCode Code;
};

// The online services on one machine. They know all routes of the game, and handle those that have a service:
//
//     services.On<ClickRequest>([&services](const ClickRequest& click, const Caller& user) {
//         return ClickResponse{…};
//     });
//
// Not thread-safe: HttpServer passes it one request at a time. Each is one transaction, committed before the
// response is sent. A request with a CallName takes effect only once, even if resent, except on open routes.
class Services : public IWebClient {
  public:
    Services(std::string secret, const Clock& clock, ServerOptions options = {},
             std::shared_ptr<const ServerContent> content = ServerContent::Shipped());

    const ServerOptions Options;
    const std::shared_ptr<const ServerContent> Content;
    const Clock& Time;
    SystemRandom Chance;  // draws seeds and prizes; secrets come from MakeSecret
    Database Db;
    CallLog Calls{Db};
    bingo::Users Users{Db, Time};
    bingo::Identities Identities{Db};
    bingo::Items Items{Db, Time, *Content};
    std::unique_ptr<ISocialNetwork> Network;
    std::map<std::string, std::function<SiteFile(const SiteRequest&)>> Sites;  // by path: "/bundles/"

    template <class Request>
    using ResponseTo = typename Request::Route::Response;

    template <class Request>
    void On(auto service) {
        _services[&TypeOf<Request>] = {
            .Serve =
                [service](const void* request, const Caller& user, void* response) {
                    if constexpr (std::same_as<ResponseTo<Request>, NoResponse>)
                        service(*static_cast<const Request*>(request), user);
                    else
                        *static_cast<ResponseTo<Request>*>(response) =
                            service(*static_cast<const Request*>(request), user);
                },
            .ServeAsJson =
                [this](const RecordReader& read, const Caller& user) {
                    Request request;
                    read(TypeOf<Request>(), &request);
                    const ResponseTo<Request> response = Ask(request, user);
                    return std::same_as<ResponseTo<Request>, NoResponse> ? "" : ToJson(response);
                }};
    }

    // Handles a request, such as one from another service or a test. Refusals propagate.
    template <class Request>
    ResponseTo<Request> Ask(const Request& request, const Caller& user = {}) {
        ResponseTo<Request> response;
        Db.Transact([&] { _services.at(&TypeOf<Request>).Serve(&request, user, &response); });
        return response;
    }

    // Handles one part of the start request or of a batch; null if the part is absent.
    template <class Request>
    std::shared_ptr<ResponseTo<Request>> AskPart(const std::shared_ptr<Request>& request,
                                                 const Caller& user) {
        return request ? std::make_shared<ResponseTo<Request>>(Ask(*request, user)) : nullptr;
    }

    WebResponse Respond(const WebRequest& request);

    // For tests that send requests without a game.
    std::shared_ptr<const WebResponse> Send(WebRequest request) override {
        return std::make_shared<WebResponse>(Respond(request));
    }

  private:
    using RecordReader = std::function<void(const TypeEntry& type, void* record)>;
    struct AnyService {
        std::function<void(const void* request, const Caller& user, void* response)> Serve;
        std::function<std::string(const RecordReader& read, const Caller& user)> ServeAsJson;
    };

    std::string Serve(const WebRequest& request, HeaderMap& headers);
    std::string ServeOnce(Access who, const Caller& user, const std::function<std::string()>& serve);
    Caller Identify(const HeaderMap& request, HeaderMap& response);

    TamperProofing _signer;
    std::map<TypeGetter, AnyService> _services;  // by the type of the request
};

}  // namespace bingo
