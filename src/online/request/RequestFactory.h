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

// Makes the requests to the services, and sends them one at a time:
//
//     ServiceRequest<CollectGiftResponse> GiftingClient::CollectGift(List<std::int64_t> ids) {
//         return _factory.Call(CollectGiftRequest{.giftInstanceIds = ids}).WithSuccessHandler(…);
//     }
//
// Each call has a name, by which the services count it once. So one that has got no answer is sent a second
// time before its failure is told, and some are kept even then: see KeptCalls. When two in a row time out,
// all that are queued fail with them, unsent.
class RequestFactory {
  public:
    RequestFactory(CallHelper& calls, const Clock& clock, std::string secret)
        : Signer(std::move(secret)), _calls(calls), _clock(clock) {}

    template <class Request>
    ServiceRequest<typename Request::Route::Answer> Call(const Request& record) {
        return Make<Request>(&record);
    }
    template <class Request>
    ServiceRequest<typename Request::Route::Answer> Call() {  // without body and query
        return Make<Request>(nullptr);
    }

    // Calls of this account that were kept are overdue while they are to be sent again, or just now are.
    // Those to a path may block what builds on them, for a day: one that never gets through shuts nothing for
    // good.
    bool HasOverdueCalls() const { return !FindOverdue().empty(); }
    std::vector<KeptCall> FindBlocking(std::string_view path) const;
    void WakeOverdue() { _overdueRestUntil = 0; }          // somebody asks for what they bring
    bool HasJustTimedOut() const { return _hasTimedOut; }  // the last call on the wire

    // Waiting, on the wire or with its handlers. Ids count from 0.
    bool HasRunningRequest(std::int64_t id) const;

    KeptCalls Kept;

    TamperProofing Signer;
    std::string ServerRootUrl;
    std::string ServiceName;  // the address by which they were chosen; empty for the game's own
    std::string DeviceUniqueIdentifier;
    std::string ClientType;
    std::string ClientVersion;
    std::vector<FailureHandler> GlobalFailureHandlers;  // for what no handler of the request has dealt with

    // Who calls. Logging in and out puts another one here.
    std::shared_ptr<const IAuthenticator> Authenticator = std::make_shared<AuthenticatorNone>();

    // The expiry is a time from now, like "01:30:00". When it can't be read, all stays as it was.
    void StartSession(std::string userId, std::string userToken, std::string sessionToken,
                      std::string renewalSalt, std::string_view relativeExpiry);

    // False when the services have had another version until now. That one stays.
    bool SetServerVersion(const std::string& version);
    const std::optional<std::string>& ServerVersion() const { return _serverVersion; }
    Event<> OnServerVersionChange;

  private:
    template <class Request, class Route = Request::Route, class Answer = Route::Answer>
    ServiceRequest<Answer> Make(const Request* record) {
        ServiceCall call{TypeOf<Request>().Name, TypeOf<Answer>().Name, Route::Method, Route::Path};
        call.IfLost = Route::Then;
        if constexpr (!std::same_as<Answer, NoResponse>)
            call.ReadAnswer = ReadAnswer<Answer>;
        if (record)
            call.SetRecord(TypeOf<Request>(), record);
        return {std::move(call), [this](const ServiceCall& ready) { Dispatch(ready); }, &_clock};
    }
    template <class Answer>
    static std::shared_ptr<const void> ReadAnswer(const WebResponse& response) {
        if constexpr (std::same_as<Answer, std::string>)
            return std::make_shared<std::string>(response.Body);
        else if (GetHeader(response.Headers, Headers::ContentEncoding).empty())
            return FromJson<std::shared_ptr<Answer>>(response.Body);
        else
            return nullptr;
    }

    std::string AccountName() const;  // ids of other services may be the same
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
    std::deque<ServiceCall> _queue;  // the first one is on the wire, and stays in its place
    std::int64_t _nextId = 0;
    bool _knowsNames = false;    // whether the services do
    double _overdueTriedAt = 0;  // when they were last tried, by the clock's FixedTime
    double _overdueRestUntil = 0;
    bool _isLineSilent = false;  // to others too, since then
    bool _hasTimedOut = false;   // the call before
    std::optional<std::string> _serverVersion;
};

}  // namespace bingo
