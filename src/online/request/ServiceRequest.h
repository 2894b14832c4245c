#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "foundation/Clock.h"
#include "foundation/fields/Type.h"
#include "online/request/ApplicationCode.h"
#include "online/request/Headers.h"
#include "online/request/Route.h"
#include "platform/system/Web.h"

namespace bingo {

// How a request ended.
struct RequestInfo {
    ApplicationCode Code{};   // the HTTP status, or why it failed
    std::string Description;  // the services' text about a failure
    int HttpStatusCode = 0;   // like Code, but never an error code of the services
    std::string EndpointUrl;
    std::string QueryString;
    HeaderMap ResponseHeaders;
    std::string ServerResponse;  // the body, or the error if there was no response
    std::int64_t Id = 0;         // of the ServiceCall
    bool WillBeRetried = false;  // the call has failed, but is kept and sent again later
};

// Returns true if it has handled the failure; the remaining handlers are then skipped.
using FailureHandler = std::function<bool(const RequestInfo& failure)>;

// A request, independent of the types of its records.
struct ServiceCall {
    using ResponseReader = std::shared_ptr<const void> (*)(const WebResponse& response);  // throws
    using SuccessHandler = std::function<void(const void* response, const RequestInfo& info)>;

    const char* RequestName = "";
    const char* ResponseName = "";
    std::string Method;
    std::string Uri;  // the path of the route, with its {tokens}
    std::map<std::string, std::string> UriTokens;
    std::string QueryString;
    std::string Body;
    HeaderMap Headers;
    ResponseReader ReadResponse = nullptr;  // null if the response needs no body
    std::vector<SuccessHandler> SuccessHandlers;
    std::vector<FailureHandler> FailureHandlers;
    bingo::IfLost IfLost{};
    bool IsOpen = false;  // anybody may send it, and the services may ignore its name

    // Set by the factory for each execution.
    std::int64_t Id = 0;
    std::string Name;
    std::string Account;           // the account logged in at execution; empty if none
    bool IsOverdue = false;        // retried after its failure or in a later run, so without handlers
    bool IsBehindOverdue = false;  // it is decided whether overdue calls go first
    bool WasSentTwice = false;

    void SetRecord(const TypeEntry& type, const void* record);
    bool IsExternalCall() const { return !Uri.starts_with('/'); }
    std::string GetEndpointUrl(const std::string& serverRootUrl) const;
    std::string ToString() const;  // for the log, without any data of the request

    // Exceptions of handlers are logged, and the remaining handlers still run.
    void Succeed(const void* response, const RequestInfo& info) const;
    void Fail(const RequestInfo& failure, std::vector<FailureHandler> lastHandlers) const;
};

// A request that can be executed any number of times. Handlers run in the order in which they were added, so
// those of the client come first:
//
//     gifting.CollectGift(ids).WithSuccessHandler(…).WithFailureHandler(…).Execute();
template <class Response>
class ServiceRequest {
  public:
    using Sender = std::function<void(const ServiceCall& call)>;
    ServiceRequest(ServiceCall call, Sender sender, const Clock* clock = nullptr)
        : _call(std::move(call)), _sender(std::move(sender)), _clock(clock) {}

    ServiceRequest& WithUriToken(const std::string& token, std::string value) {  // with its braces: "{id}"
        _call.UriTokens[token] = std::move(value);
        return *this;
    }
    ServiceRequest& WithQueryString(std::string query) {  // already escaped
        _call.QueryString = std::move(query);
        return *this;
    }
    // Adds a header, which must not be one that the factory sets.
    ServiceRequest& WithHeader(const std::string& name, std::string value) {
        _call.Headers[name] = std::move(value);
        return *this;
    }
    ServiceRequest& WithPostBody(std::string bytes) {  // instead of the record
        _call.Body = std::move(bytes);
        return *this;
    }
    // Makes the services refuse if the player's progress differs, see XProgress. If absent, nothing is
    // checked, as for a room that is replayed.
    ServiceRequest& IfProgressIs(std::optional<std::int64_t> progress) {
        return progress ? WithHeader(Headers::XProgress, std::to_string(*progress)) : *this;
    }
    template <class Handler>  // takes the response, and optionally the RequestInfo
    ServiceRequest& WithSuccessHandler(Handler handler) {
        _call.SuccessHandlers.push_back([handler](const void* response, const RequestInfo& info) mutable {
            if constexpr (std::invocable<Handler, const Response&, const RequestInfo&>)
                handler(*static_cast<const Response*>(response), info);
            else
                handler(*static_cast<const Response*>(response));
        });
        return *this;
    }
    ServiceRequest& WithFailureHandler(FailureHandler handler) {
        _call.FailureHandlers.push_back(std::move(handler));
        return *this;
    }

    void Execute() {
        if (_clock && !_firstExecuted)
            _firstExecuted = _clock->UtcNow();
        _sender(_call);
    }
    TimeSpan Elapsed() const { return _firstExecuted ? _clock->UtcNow() - *_firstExecuted : TimeSpan(); }

  private:
    ServiceCall _call;
    Sender _sender;
    const Clock* _clock;
    std::optional<Date> _firstExecuted;
};

}  // namespace bingo
