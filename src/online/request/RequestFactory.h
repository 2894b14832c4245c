#pragma once
#include <deque>

#include "app/CallHelper.h"
#include "foundation/Clock.h"
#include "foundation/Convert.h"
#include "online/request/Authenticator.h"
#include "online/request/Route.h"
#include "online/request/ServiceRequest.h"
#include "online/request/TamperProofing.h"

namespace bingo {

// Makes the requests to the services, and sends them one at a time:
//
//     ServiceRequest<CollectGiftResponse> GiftingClient::CollectGift(List<std::int64_t> ids) {
//         return _factory.Call(CollectGiftRequest{.giftInstanceIds = ids}).WithSuccessHandler(…);
//     }
class RequestFactory {
  public:
    RequestFactory(CallHelper& calls, const Clock& clock, std::string secret)
        : Signer(std::move(secret)), _calls(calls), _clock(clock) {}

    template <class Request>
    ServiceRequest<typename Request::Route::Answer> Call(const Request& record) {
        return Make<typename Request::Route>(&TypeOf<Request>(), &record);
    }
    template <class Request>
    ServiceRequest<typename Request::Route::Answer> Call() {  // without a body
        return Make<typename Request::Route>(nullptr, nullptr);
    }

    const TamperProofing Signer;
    std::string ServerRootUrl;
    std::string DeviceUniqueIdentifier;
    std::string ClientType;
    std::string ClientVersion;
    std::vector<FailureHandler> GlobalFailureHandlers;  // for what no handler of the request has dealt with

    // Who calls. Logging in and out puts another one here.
    std::shared_ptr<const IAuthenticator> Authenticator = std::make_shared<AuthenticatorNone>();

    // The expiry is a time from now, like "01:30:00". When it can't be read, all stays as it was.
    void StartSession(std::string userId, std::string userToken, std::string sessionToken,
                      std::string renewalSalt, std::string_view relativeExpiry);

  private:
    template <class Route>
    ServiceRequest<typename Route::Answer> Make(const TypeEntry* type, const void* record) {
        ServiceCall call{
            .Method = Route::Method, .Path = Route::Path, .ReadAnswer = ReadAnswer<typename Route::Answer>};
        if (type)
            call.SetRecord(*type, record);
        return {std::move(call), [this](const ServiceCall& ready) { Dispatch(ready); }};
    }
    template <class Answer>
    static std::shared_ptr<const void> ReadAnswer(const std::string& body) {
        if constexpr (std::same_as<Answer, NoResponse>)
            return std::make_shared<NoResponse>();
        else if (body.empty())
            return nullptr;
        else if constexpr (std::same_as<Answer, std::string>)
            return std::make_shared<std::string>(body);
        else
            return std::make_shared<Answer>(FromJson<Answer>(body));
    }

    void Dispatch(const ServiceCall& call);
    void SendNext();
    WebRequest ToWebRequest(const ServiceCall& call) const;
    void OnAnswer(const WebResponse& response, bool isError);
    std::shared_ptr<const void> Read(const ServiceCall& call, const WebResponse& response, bool isError,
                                     RequestResult& result);

    CallHelper& _calls;
    const Clock& _clock;
    std::deque<ServiceCall> _queue;  // the first one is on the wire, and stays in its place
};

}  // namespace bingo
