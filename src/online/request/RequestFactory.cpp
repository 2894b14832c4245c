#include "online/request/RequestFactory.h"

namespace bingo {
namespace {

std::string Find(const HeaderMap& headers, std::string_view name) {
    const auto found = headers.find(name);
    return found == headers.end() ? "" : found->second;
}

// None when the services have done what they were asked.
ApplicationCode FindFailure(const WebResponse& response, bool isError) {
    const std::string refusal = Find(response.Headers, "X-Http-Error-Status");
    const std::optional<int> code = FromText<int>(refusal);
    if (!isError && code && *code != 0)
        return ApplicationCode(*code);
    const bool isUnclear = isError || (!code && !refusal.empty());
    if (isUnclear && (response.Status < 400 || !response.IsDone))
        return ApplicationCode::HttpClientError;
    const bool isSuccess = response.Status >= 200 && response.Status < 300;
    return isSuccess ? ApplicationCode::None : ApplicationCode(response.Status);
}

// What the services say of a failure, in a header or in the body.
RequestResult ReadFailure(ApplicationCode code, const WebResponse& response) {
    RequestResult result{code, Find(response.Headers, "X-Http-Error-Description"), response.Headers};
    if (!response.Body.starts_with('{'))
        return result;
    try {
        const auto refusal = FromJson<FailedRequestResponse>(response.Body);
        if (refusal.ErrorCode != 0)
            result.Code = ApplicationCode(refusal.ErrorCode);
        result.Description = refusal.Description.IsAbsent() ? response.Body : refusal.Description;
    } catch (const std::exception&) {
        // Then the status has to do.
    }
    return result;
}

}  // namespace

void RequestFactory::StartSession(std::string userId, std::string userToken, std::string sessionToken,
                                  std::string renewalSalt, std::string_view relativeExpiry) {
    const std::optional<TimeSpan> duration = DurationFromText(relativeExpiry);
    if (!duration)
        return LogWarning("A session can't last \"" + std::string(relativeExpiry) +
                          "\"; keeping the old one");
    Authenticator =
        std::make_shared<AuthenticatorZelta>(std::move(userId), std::move(userToken), std::move(sessionToken),
                                             std::move(renewalSalt), _clock.UtcNow() + *duration);
}

void RequestFactory::Dispatch(const ServiceCall& call) {
    _queue.push_back(call);
    if (_queue.size() == 1)
        SendNext();
}

void RequestFactory::SendNext() {
    try {
        _calls.Enqueue(ToWebRequest(_queue.front()),
                       [this](const WebResponse& response, bool isError) { OnAnswer(response, isError); });
    } catch (const std::exception& error) {
        LogException(error);
        OnAnswer({}, true);
    }
}

WebRequest RequestFactory::ToWebRequest(const ServiceCall& call) const {
    const bool isOurService = call.Path.starts_with('/');
    WebRequest request{.Method = call.Method, .Body = call.Body, .Headers = call.Headers};
    request.Url = isOurService ? ServerRootUrl + call.Path : call.Path;
    if (!call.QueryString.empty())
        request.Url += "?" + call.QueryString;

    if (isOurService) {  // nobody else should see who the player is
        Authenticator->Authenticate(request.Headers, _clock.UtcNow());
        request.Headers["X-Client-Type"] = ClientType;
        request.Headers["X-Client-Version"] = ClientVersion;
        request.Headers["X-Http-Errors-Mute"] = "true";
        request.Headers["X-Checksum"] = Signer.CalculateSignature(request.Url, Authenticator->UserId);
        request.Headers["Content-Type"] = "application/json";
    }
    std::erase_if(request.Headers, [](const auto& header) { return header.second.empty(); });
    return request;
}

void RequestFactory::OnAnswer(const WebResponse& response, bool isError) {
    const ServiceCall& call = _queue.front();
    RequestResult result;
    if (const std::shared_ptr<const void> answer = Read(call, response, isError, result))
        call.Succeed(answer.get(), result);
    else
        call.Fail(result, GlobalFailureHandlers);

    _queue.pop_front();
    if (!_queue.empty())
        SendNext();
}

// None when the call has failed. The result says why.
std::shared_ptr<const void> RequestFactory::Read(const ServiceCall& call, const WebResponse& response,
                                                 bool isError, RequestResult& result) {
    const ApplicationCode failure = FindFailure(response, isError);
    if (failure != ApplicationCode::None) {
        result = ReadFailure(failure, response);
        return nullptr;
    }

    const std::string sessionToken = Find(response.Headers, "X-Session-Token");
    if (!sessionToken.empty())
        StartSession(Authenticator->UserId, Authenticator->UserToken, sessionToken,
                     Find(response.Headers, "X-Session-Salt"), Find(response.Headers, "X-Session-Expiry"));

    result = {.Code = ApplicationCode(response.Status), .ResponseHeaders = response.Headers};
    try {
        if (auto answer = call.ReadAnswer(response.Body))
            return answer;
        result.Code = ApplicationCode::HttpServerInternalError;
    } catch (const std::exception&) {  // whose text could tell secrets of the answer
        LogWarning(call.Method + " " + call.Path + ": the answer can't be read");
        result = {.Code = ApplicationCode::HttpClientError};
    }
    return nullptr;
}

}  // namespace bingo
