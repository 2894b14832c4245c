#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "foundation/Type.h"
#include "online/request/ApplicationCode.h"
#include "platform/Web.h"

namespace bingo {

// How a request ended.
struct RequestResult {
    ApplicationCode Code{};   // the HTTP status, or why it failed
    std::string Description;  // of a failure, by the services
    HeaderMap ResponseHeaders;
};

// Returns whether it has dealt with the failure: then those behind it are not asked.
using FailureHandler = std::function<bool(const RequestResult& failure)>;

// What all requests have in common, whatever their records.
struct ServiceCall {
    std::string Method;
    std::string Path;
    std::string QueryString;
    std::string Body;
    HeaderMap Headers;
    std::shared_ptr<const void> (*ReadAnswer)(const std::string& body) =
        nullptr;  // none when it should have a body
    std::vector<std::function<void(const void* answer, const RequestResult& result)>> SuccessHandlers;
    std::vector<FailureHandler> FailureHandlers;

    void SetUriToken(const std::string& name, std::string_view value);
    void SetRecord(const TypeEntry& type, const void* record);
    void Succeed(const void* answer, const RequestResult& result) const;
    void Fail(const RequestResult& failure, const std::vector<FailureHandler>& lastHandlers) const;
};

// A request that is ready to go. Handlers are called in the order in which they were added, so those of the
// client that made it come first:
//
//     gifting.CollectGift(ids).WithSuccessHandler(…).WithFailureHandler(…).Execute();
template <class Answer>
class ServiceRequest {
  public:
    using Sender = std::function<void(const ServiceCall& call)>;
    ServiceRequest(ServiceCall call, Sender sender) : _call(std::move(call)), _sender(std::move(sender)) {}

    ServiceRequest& WithUriToken(const std::string& name, std::string_view value) {  // for {name} in the path
        _call.SetUriToken(name, value);
        return *this;
    }
    ServiceRequest& WithQueryString(std::string query) {  // already escaped
        _call.QueryString = std::move(query);
        return *this;
    }
    ServiceRequest& WithHeader(const std::string& name, std::string value) {
        _call.Headers[name] = std::move(value);
        return *this;
    }
    template <class Handler>  // of the answer; those who want the headers too take the RequestResult as well
    ServiceRequest& WithSuccessHandler(Handler handler) {
        _call.SuccessHandlers.push_back([handler](const void* answer, const RequestResult& result) mutable {
            if constexpr (std::invocable<Handler, const Answer&, const RequestResult&>)
                handler(*static_cast<const Answer*>(answer), result);
            else
                handler(*static_cast<const Answer*>(answer));
        });
        return *this;
    }
    ServiceRequest& WithFailureHandler(FailureHandler handler) {
        _call.FailureHandlers.push_back(std::move(handler));
        return *this;
    }

    void Execute() const { _sender(_call); }

  private:
    ServiceCall _call;
    Sender _sender;
};

// Answers at once from memory.
template <class Answer>
ServiceRequest<Answer> MockServiceRequest(Answer answer) {
    return {{}, [answer](const ServiceCall& call) { call.Succeed(&answer, {}); }};
}

}  // namespace bingo
