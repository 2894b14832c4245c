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
    std::string Description;  // of a failure, by the services
    int HttpStatusCode = 0;   // as Code, but never replaced by a code of the services
    std::string EndpointUrl;
    std::string QueryString;
    HeaderMap ResponseHeaders;
    std::string ServerResponse;    // the body, or why none came
    std::int64_t Id = 0;           // of its ServiceCall
    bool WillBeSentAgain = false;  // a call that has failed, with all that it carries
};

// Returns whether it has dealt with the failure: then those behind it are not asked.
using FailureHandler = std::function<bool(const RequestInfo& failure)>;

// What all requests have in common, whatever their records.
struct ServiceCall {
    using AnswerReader = std::shared_ptr<const void> (*)(const WebResponse& response);  // throws
    using SuccessHandler = std::function<void(const void* answer, const RequestInfo& info)>;

    const char* RequestName = "";
    const char* AnswerName = "";
    std::string Method;
    std::string Uri;  // of the route, with its tokens
    std::map<std::string, std::string> UriTokens;
    std::string QueryString;
    std::string Body;
    HeaderMap Headers;
    AnswerReader ReadAnswer = nullptr;  // none: the answer needs no body
    std::vector<SuccessHandler> SuccessHandlers;
    std::vector<FailureHandler> FailureHandlers;
    bingo::IfLost IfLost{};

    // The factory sets these each time that it is sent.
    std::int64_t Id = 0;
    std::string Name;
    std::string Account;           // the user who was logged in; empty for nobody
    bool IsOverdue = false;        // its first failure has been told, and nobody waits for it any more
    bool IsBehindOverdue = false;  // those of his account have had their turn
    bool WasSentTwice = false;

    void SetRecord(const TypeEntry& type, const void* record);
    bool IsExternalCall() const { return !Uri.starts_with('/'); }
    std::string GetEndpointUrl(const std::string& serverRootUrl) const;
    std::string ToString() const;  // for the log: it tells nothing of what travels

    // What a handler throws is logged, and the next one has its turn.
    void Succeed(const void* answer, const RequestInfo& info) const;
    void Fail(const RequestInfo& failure, std::vector<FailureHandler> lastHandlers) const;
};

// A request that is ready to go, as often as one likes. Handlers are called in the order in which they were
// added, so those of the client that made it come first:
//
//     gifting.CollectGift(ids).WithSuccessHandler(…).WithFailureHandler(…).Execute();
template <class Answer>
class ServiceRequest {
  public:
    using Sender = std::function<void(const ServiceCall& call)>;
    ServiceRequest(ServiceCall call, Sender sender, const Clock* clock = nullptr)
        : _call(std::move(call)), _sender(std::move(sender)), _clock(clock) {}

    ServiceRequest& WithUriToken(const std::string& token, std::string value) {  // with its braces
        _call.UriTokens[token] = std::move(value);
        return *this;
    }
    ServiceRequest& WithQueryString(std::string query) {  // already escaped
        _call.QueryString = std::move(query);
        return *this;
    }
    ServiceRequest& WithHeader(const std::string& name, std::string value) {  // none that the factory sets
        _call.Headers[name] = std::move(value);
        return *this;
    }
    ServiceRequest& WithPostBody(std::string bytes) {  // in place of the record
        _call.Body = std::move(bytes);
        return *this;
    }
    // See XProgress. None for a room that he plays again.
    ServiceRequest& IfProgressIs(std::optional<std::int64_t> progress) {
        return progress ? WithHeader(Headers::XProgress, std::to_string(*progress)) : *this;
    }
    template <class Handler>  // of the answer; those who want the headers too take the RequestInfo as well
    ServiceRequest& WithSuccessHandler(Handler handler) {
        _call.SuccessHandlers.push_back([handler](const void* answer, const RequestInfo& info) mutable {
            if constexpr (std::invocable<Handler, const Answer&, const RequestInfo&>)
                handler(*static_cast<const Answer*>(answer), info);
            else
                handler(*static_cast<const Answer*>(answer));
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
