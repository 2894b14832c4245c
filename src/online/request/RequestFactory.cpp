#include "online/request/RequestFactory.h"

#include <stdexcept>

#include "app/BingoService.h"
#include "app/CallEvents.h"
#include "app/EventBus.h"

namespace bingo {
namespace {

// None when the services have done what they were asked.
ApplicationCode FindFailure(const ServiceCall& call, const WebResponse& response, bool isError) {
    const std::string refusal = GetHeader(response.Headers, Headers::XHttpErrorStatus);
    const std::optional<int> code = refusal.empty() ? 0 : FromText<int>(refusal);
    if (isError || !code)
        return response.IsDone && response.Status >= 400 ? ApplicationCode(response.Status)
                                                         : ApplicationCode::HttpClientError;
    if (*code != 0)
        return ApplicationCode(*code);
    if (response.Status != 0 && response.Status / 100 != 2)
        return ApplicationCode(response.Status);
    if (call.ReadAnswer && response.Body.empty())
        return ApplicationCode::HttpServerInternalError;
    return ApplicationCode::None;
}

// What the services say of a failure, in a header or in the body.
void ReadRefusal(RequestInfo& failure) {
    failure.Description = GetHeader(failure.ResponseHeaders, Headers::XHttpErrorDescription);
    if (!failure.ServerResponse.starts_with('{'))
        return;
    try {
        const auto refusal = FromJson<FailedRequestResponse>(failure.ServerResponse);
        if (refusal.ErrorCode != 0)
            failure.Code = ApplicationCode(refusal.ErrorCode);
        failure.Description =
            refusal.Description.IsAbsent() ? Text(failure.ServerResponse) : refusal.Description;
    } catch (const std::exception&) {
        // Then the status has to do.
    }
}

// So that the next call renews it. By our clock it would last: the machine may have slept while it was on its
// way here.
void EndSession(std::shared_ptr<const IAuthenticator>& authenticator, Date now) {
    if (const auto* const session = dynamic_cast<const AuthenticatorZelta*>(authenticator.get())) {
        const auto ended = std::make_shared<AuthenticatorZelta>(*session);
        ended->SessionExpiry = now;
        authenticator = ended;
    }
}

}  // namespace

void RequestFactory::StartSession(std::string userId, std::string userToken, std::string sessionToken,
                                  std::string renewalSalt, std::string_view relativeExpiry) {
    const std::optional<TimeSpan> duration = DurationFromText(relativeExpiry);
    if (!duration)
        return LogWarning("How long the new session lasts can't be read; keeping the old one");
    Authenticator =
        std::make_shared<AuthenticatorZelta>(std::move(userId), std::move(userToken), std::move(sessionToken),
                                             std::move(renewalSalt), _clock.UtcNow(), *duration);
}

bool RequestFactory::SetServerVersion(const std::string& version) {
    if (_serverVersion && _serverVersion != version) {
        OnServerVersionChange.Raise();
        return false;
    }
    _serverVersion = version;
    return true;
}

bool RequestFactory::HasRunningRequest(std::int64_t id) const {
    return !_queue.empty() && _queue.front().Id <= id && id <= _queue.back().Id;
}

void RequestFactory::Dispatch(const ServiceCall& call) {
    _queue.emplace_back(call).Id = _nextId++;
    if (_queue.size() == 1)
        SendNext();
}

void RequestFactory::SendNext() {
    try {
        _calls.Enqueue(ToWebRequest(_queue.front()),
                       [this](const WebResponse& response, bool isError) { Finish(response, isError); });
    } catch (const std::exception& error) {
        LogException(error);
        Finish({.Error = error.what()}, true);
    }
}

WebRequest RequestFactory::ToWebRequest(const ServiceCall& call) const {
    WebRequest request{.Url = call.GetEndpointUrl(ServerRootUrl), .Method = call.Method, .Body = call.Body};
    if (!call.QueryString.empty())
        request.Url += "?" + call.QueryString;

    if (!call.IsExternalCall()) {  // nobody else should see who the player is
        request.Headers = {
            {Headers::ContentType, "application/json"},
            {Headers::XClientType, ClientType},
            {Headers::XClientVersion, ClientVersion},
            {Headers::XHttpErrorsMute, "true"},
            {Headers::XChecksum, Signer.CalculateSignature(request.Url, Authenticator->UserId)}};
        Authenticator->Authenticate(request.Headers, _clock.UtcNow());
    }
    for (const auto& header : call.Headers)
        if (!request.Headers.insert(header).second)
            throw std::logic_error(call.ToString() + " must leave " + header.first + " to the factory");
    std::erase_if(request.Headers, [](const auto& header) { return header.second.empty(); });
    return request;
}

void RequestFactory::Finish(const WebResponse& response, bool isError) {
    const ServiceCall& call = _queue.front();
    RequestInfo info{.Code = FindFailure(call, response, isError),
                     .EndpointUrl = call.GetEndpointUrl(ServerRootUrl),
                     .QueryString = call.QueryString,
                     .ResponseHeaders = response.Headers,
                     .ServerResponse = isError ? response.Error : response.Body,
                     .Id = call.Id};

    const auto fail = [&] {
        if (BingoService::EventBus)
            BingoService::EventBus->Send(OnCallFailed());
        call.Fail(info, GlobalFailureHandlers);
    };
    if (info.Code != ApplicationCode::None) {
        info.HttpStatusCode = int(info.Code);
        ReadRefusal(info);
        if (info.Code == ApplicationCode::SessionTokenExpired)
            EndSession(Authenticator, _clock.UtcNow());
        fail();
    } else if (const std::shared_ptr<const void> answer = Read(call, response)) {
        info.HttpStatusCode = int(response.Status);
        info.Code = ApplicationCode(response.Status);
        call.Succeed(answer.get(), info);
    } else {
        LogWarning(call.ToString() + ": the answer can't be read");
        info.Code = ApplicationCode::HttpClientError;
        info.HttpStatusCode = int(info.Code);
        fail();
    }

    _queue.pop_front();
    if (!_queue.empty())
        SendNext();
}

// Takes the next session from an answer that brings one. None when the body can't be read.
std::shared_ptr<const void> RequestFactory::Read(const ServiceCall& call, const WebResponse& response) {
    const std::string sessionToken = GetHeader(response.Headers, Headers::XSessionToken);
    if (!sessionToken.empty() && !call.IsExternalCall())
        StartSession(Authenticator->UserId, Authenticator->UserToken, sessionToken,
                     GetHeader(response.Headers, Headers::XSessionSalt),
                     GetHeader(response.Headers, Headers::XSessionExpiry));

    try {
        return call.ReadAnswer ? call.ReadAnswer(response) : std::make_shared<NoResponse>();
    } catch (const std::exception&) {  // not logged: its text could tell secrets of the answer
        return nullptr;
    }
}

}  // namespace bingo
