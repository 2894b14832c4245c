#pragma once
#include <deque>

#include "app/CallHelper.h"
#include "foundation/Clock.h"
#include "foundation/Event.h"
#include "foundation/fields/Convert.h"
#include "online/request/Authenticator.h"
#include "online/request/Headers.h"
#include "online/request/KeptCalls.h"
#include "online/request/Route.h"
#include "online/request/ServiceRequest.h"
#include "online/request/TamperProofing.h"

namespace bingo {

// Creates the requests to the services, and sends them one at a time:
//
//     ServiceRequest<CollectGiftResponse> GiftingClient::CollectGift(List<std::int64_t> ids) {
//         return _factory.Call(CollectGiftRequest{.giftInstanceIds = ids}).WithSuccessHandler(…);
//     }
//
// Each call has a name, so that the services carry it out only once, except on open routes. A call without a
// response can therefore be sent again before its failure is reported, and some are kept even after that: see
// KeptCalls. After repeated time-outs, queued calls fail without being sent.
class RequestFactory {
  public:
    RequestFactory(CallHelper& calls, const Clock& clock, std::string secret)
        : Signer(std::move(secret)), _calls(calls), _clock(clock) {}

    template <class Request>
    ServiceRequest<typename Request::Route::Response> Call(const Request& record) {
        return Make<Request>(&record);
    }
    template <class Request>
    ServiceRequest<typename Request::Route::Response> Call() {  // without body and query
        return Make<Request>(nullptr);
    }

    // Returns true if the account has overdue calls: kept ones that failed, or that a killed game left
    // behind.
    bool HasOverdueCalls() const { return !FindOverdue().empty(); }
    // Returns the overdue calls to a path, for callers whose next step depends on them. A call blocks for a
    // day at most, so that one that always fails doesn't block forever.
    std::vector<KeptCall> FindBlocking(std::string_view path) const;
    // Retries overdue calls before the next request, without waiting for the pause to end.
    void RetryOverdueNow() { _overdueRestUntil = 0; }
    bool HasJustTimedOut() const { return _hasTimedOut; }  // whether the last call timed out

    bool IsBusy() const { return !_queue.empty(); }
    bool HasUnsentCall(std::string_view path) const;
    // Returns true while a request is queued, sent or calling its handlers. Ids count from 0.
    bool HasRunningRequest(std::int64_t id) const;

    KeptCalls Kept;

    TamperProofing Signer;
    std::string ServerRootUrl;
    std::string ServiceName;  // the configured address of the services; empty for the game's own server
    std::string DeviceUniqueIdentifier;
    std::string ClientType;
    std::string ClientVersion;
    std::vector<FailureHandler> GlobalFailureHandlers;  // for failures not handled by the request itself

    // Identifies the user. Replaced by each login and each new session.
    std::shared_ptr<const IAuthenticator> Authenticator = std::make_shared<AuthenticatorNone>();

    // The expiry is a duration, such as "01:30:00". If it can't be parsed, the old session stays.
    void StartSession(std::string userId, std::string userToken, std::string sessionToken,
                      std::string renewalSalt, std::string_view relativeExpiry);

    // Keeps the first version. If this one differs, raises OnServerVersionChange and returns false.
    bool SetServerVersion(const std::string& version);
    const std::optional<std::string>& ServerVersion() const { return _serverVersion; }
    Event<> OnServerVersionChange;

  private:
    template <class Request, class Route = Request::Route, class Response = Route::Response>
    ServiceRequest<Response> Make(const Request* record) {
        ServiceCall call{TypeOf<Request>().Name, TypeOf<Response>().Name, Route::Method, Route::Path};
        call.IfLost = Route::Then;
        call.IsOpen = Route::Who == Access::Open;
        if constexpr (!std::same_as<Response, NoResponse>)
            call.ReadResponse = ReadResponse<Response>;
        if (record)
            call.SetRecord(TypeOf<Request>(), record);
        return {std::move(call), [this](const ServiceCall& ready) { Dispatch(ready); }, &_clock};
    }
    template <class Response>
    static std::shared_ptr<const void> ReadResponse(const WebResponse& response) {
        if constexpr (std::same_as<Response, std::string>)
            return std::make_shared<std::string>(response.Body);
        else if (GetHeader(response.Headers, Headers::ContentEncoding).empty())
            return FromJson<std::shared_ptr<Response>>(response.Body);
        else
            return nullptr;
    }

    std::string AccountName() const;  // includes the service, since different services may use the same ids
    void Dispatch(const ServiceCall& call);
    void Keep(const ServiceCall& call);
    void SendNext();
    std::vector<KeptCall> FindOverdue() const;
    void PutOverdueInFront();
    WebRequest ToWebRequest(const ServiceCall& call) const;
    void Finish(const WebResponse& response, bool isError);
    void End(const ServiceCall& call, const WebResponse& response, bool isError);
    std::shared_ptr<const void> Read(const ServiceCall& call, const WebResponse& response);

    CallHelper& _calls;
    const Clock& _clock;
    std::deque<ServiceCall> _queue;  // the first one is being sent, and stays until it has ended
    std::int64_t _nextId = 0;
    bool _knowsNames = false;    // whether the services support call names
    double _overdueTriedAt = 0;  // when overdue calls last had their turn, by the clock's FixedTime
    double _overdueRestUntil = 0;
    // The last call got no response; overdue calls don't count. A failed overdue call resets it, or the next
    // response would end the pause that has just begun.
    bool _isLineSilent = false;
    bool _hasTimedOut = false;  // whether the last call timed out
    std::optional<std::string> _serverVersion;
};

}  // namespace bingo
