#pragma once
#include <functional>
#include <stdexcept>

#include "foundation/Clock.h"
#include "foundation/fields/Convert.h"
#include "online/request/ApplicationCode.h"
#include "online/request/Route.h"
#include "online/request/TamperProofing.h"
#include "platform/system/CredentialStore.h"
#include "platform/system/Web.h"

namespace bingo {

// A player as the services know him.
struct ServerUser {
    Text Id;
    Text AccountSecret;
    Text SecretSalt;
    Text SessionToken;
    Date SessionExpiry;
};

// All that outlives the server. A service adds here what it has to remember.
struct ServerState {
    Map<std::string, ServerUser> Users;
};

// Thrown by a service that won't do what it is asked.
struct Refusal : std::runtime_error {
    Refusal(ApplicationCode code, const std::string& description)
        : std::runtime_error(description), Code(code) {}
    ApplicationCode Code;
};

// The online services on one machine. They know all routes of the game, and answer those that have a service:
//
//     services.On<ClickRequest>([](const ClickRequest& click, ServerUser* user) {
//         return ClickResponse{…};
//     });
//
// Where no session is needed, there may be no user. Bundles lie under /bundles/.
class Services : public IWebClient {
  public:
    // Without a file the state ends with the server.
    Services(std::string secret, const Clock& clock, std::filesystem::path stateFile = {});

    template <class Request, class Service>
    void On(Service service) {
        _services[&TypeOf<Request>] = [service](const RecordReader& read, ServerUser* user) {
            Request request;
            read(TypeOf<Request>(), &request);
            if constexpr (std::same_as<typename Request::Route::Answer, NoResponse>)
                return service(request, user), std::string();
            else
                return ToJson<typename Request::Route::Answer>(service(request, user));
        };
    }
    WebResponse Answer(const WebRequest& request);

    // For a game in the same process.
    std::shared_ptr<const WebResponse> Send(WebRequest request) override {
        return std::make_shared<WebResponse>(Answer(request));
    }

    const Clock& Time;
    ServerState State;
    void StartSession(ServerUser& user) const;

  private:
    using RecordReader = std::function<void(const TypeEntry& type, void* record)>;
    using AnyService = std::function<std::string(const RecordReader& read, ServerUser* user)>;

    std::string Serve(const WebRequest& request, HeaderMap& answer);
    ServerUser* FindUser(const HeaderMap& headers);

    TamperProofing _signer;
    CredentialStore _store;
    std::map<TypeGetter, AnyService> _services;  // by the type of the request
};

}  // namespace bingo
