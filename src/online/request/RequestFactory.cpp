#include "online/request/RequestFactory.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "app/BingoService.h"
#include "app/CallEvents.h"
#include "app/EventBus.h"
#include "foundation/Guard.h"

namespace bingo {
namespace {

// Returns None if the response looks like a success. Its body may still be unreadable.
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
    if (call.ReadResponse && response.Body.empty())
        return ApplicationCode::HttpServerInternalError;
    return ApplicationCode::None;
}

// Adds what the services say about a failure, in a header or the body.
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
        // The body can't be read: the status and the header have to do.
    }
}

// Expires the session, so that the next call renews it. By our clock it may still be valid: we count its
// duration from its arrival, and the machine may have slept while it was on its way.
void EndSession(std::shared_ptr<const IAuthenticator>& authenticator, Date now) {
    if (const auto* const session = dynamic_cast<const AuthenticatorZelta*>(authenticator.get())) {
        const auto ended = std::make_shared<AuthenticatorZelta>(*session);
        ended->SessionExpiry = now;
        authenticator = ended;
    }
}

bool EchoesName(const ServiceCall& call, const WebResponse& response) {
    return !call.Name.empty() && GetHeader(response.Headers, Headers::XCallName) == call.Name;
}

// Returns true if no response of the services came, so that the call may or may not have arrived.
bool HasNoResponse(const ServiceCall& call, const WebResponse& response, bool isError) {
    return isError || (!EchoesName(call, response) && IsUnanswered(ApplicationCode(response.Status)));
}

// Returns true if the services have rejected the call itself, so that retrying is pointless. Errors of the
// session don't count.
bool IsRefusal(const RequestInfo& failure) {
    const bool isOfSession = failure.Code >= ApplicationCode::SessionTokenRequired &&
                             failure.Code <= ApplicationCode::SessionRemoved;
    return failure.HttpStatusCode / 100 == 4 && !isOfSession;
}

}  // namespace

void RequestFactory::StartSession(std::string userId, std::string userToken, std::string sessionToken,
                                  std::string renewalSalt, std::string_view relativeExpiry) {
    const std::optional<TimeSpan> duration = DurationFromText(relativeExpiry);
    if (!duration)
        return LogWarning("Can't parse the duration of the new session; keeping the old one");
    Authenticator =
        std::make_shared<AuthenticatorZelta>(std::move(userId), std::move(userToken), std::move(sessionToken),
                                             std::move(renewalSalt), _clock.ServerNow(), *duration);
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

bool RequestFactory::HasUnsentCall(std::string_view path) const {
    return std::ranges::count(_queue | std::views::drop(1), path, &ServiceCall::Uri) > 0;
}

std::string RequestFactory::AccountName() const {
    const std::string& id = Authenticator->UserId;
    return id.empty() || ServiceName.empty() ? id : id + " at " + ServiceName;
}

void RequestFactory::Dispatch(const ServiceCall& ready) {
    ServiceCall& call = _queue.emplace_back(ready);
    call.Id = _nextId++;
    call.Account = AccountName();
    if (!call.IsExternalCall())
        call.Name = MakeSecret();
    if (call.IfLost != IfLost::IsReported && _knowsNames)
        Keep(call);
    if (_queue.size() == 1)
        SendNext();
}

void RequestFactory::Keep(const ServiceCall& call) {
    const Date now = _clock.ServerNow();
    if (call.IfLost == IfLost::IsRefunded)
        return Kept.Add(TakeBack(call.Name, call.Account, now));
    Kept.Add({.Name = call.Name,
              .Awaited = call.Name,
              .Account = call.Account,
              .Method = call.Method,
              .Path = call.GetEndpointUrl(""),
              .Query = call.QueryString,
              .Body = call.Body,
              .Since = now});
}

void RequestFactory::SendNext() {
    PutOverdueInFront();
    const ServiceCall& call = _queue.front();
    const auto endUnsent = [&](const std::string& reason) {  // without a retry, which would fail too
        End(call, {.Error = reason}, true);
        _queue.pop_front();
        if (!_queue.empty())
            SendNext();
    };
    if (!call.Account.empty() && call.Account != AccountName())
        return endUnsent("The account has changed");
    try {
        _calls.Enqueue(ToWebRequest(call), std::bind_front(&RequestFactory::Finish, this));
    } catch (const std::exception& error) {
        LogException(error);
        endUnsent(error.what());
    }
}

std::vector<KeptCall> RequestFactory::FindOverdue() const {
    std::vector<KeptCall> calls = Kept.Of(AccountName(), _clock.ServerNow());
    std::erase_if(calls, [this](const KeptCall& kept) {
        const auto call = std::ranges::find(_queue, kept.Awaited, &ServiceCall::Name);
        return call != _queue.end() && !call->IsOverdue;
    });
    return calls;
}

std::vector<KeptCall> RequestFactory::FindBlocking(std::string_view path) const {
    const Date yesterday = _clock.ServerNow() - std::chrono::days(1);
    std::vector<KeptCall> calls = FindOverdue();
    std::erase_if(calls, [&](const KeptCall& kept) { return kept.Path != path || kept.Since <= yesterday; });
    return calls;
}

void RequestFactory::PutOverdueInFront() {
    ServiceCall& next = _queue.front();
    if (std::exchange(next.IsBehindOverdue, true) || next.IsExternalCall() || !_knowsNames ||
        _clock.FixedTime() < _overdueRestUntil)
        return;
    _overdueTriedAt = _clock.FixedTime();
    const std::int64_t id = next.Id;
    int position = 0;
    for (const KeptCall& kept : FindOverdue())
        _queue.insert(_queue.begin() + position++, {.Method = kept.Method,
                                                    .Uri = kept.Path,
                                                    .QueryString = kept.Query,
                                                    .Body = kept.Body,
                                                    .Id = id,
                                                    .Name = kept.Name,
                                                    .Account = kept.Account,
                                                    .IsOverdue = true,
                                                    .IsBehindOverdue = true});
}

WebRequest RequestFactory::ToWebRequest(const ServiceCall& call) const {
    WebRequest request{.Url = call.GetEndpointUrl(ServerRootUrl),
                       .Method = call.Method,
                       .Body = call.Body,
                       .NeedsNewConnection = !_knowsNames};
    if (!call.QueryString.empty())
        request.Url += "?" + call.QueryString;

    if (!call.IsExternalCall()) {  // other services must not see who the player is
        request.Headers = {
            {Headers::ContentType, "application/json"},
            {Headers::XClientType, ClientType},
            {Headers::XClientVersion, ClientVersion},
            {Headers::XHttpErrorsMute, "true"},
            {Headers::XCallName, call.Name},
            {Headers::XChecksum, Signer.CalculateSignature(request.Url, Authenticator->UserId)}};
        Authenticator->Authenticate(request.Headers, _clock.ServerNow());
    }
    for (const auto& header : call.Headers)
        if (!request.Headers.insert(header).second)
            throw std::logic_error(call.ToString() + " must leave " + header.first + " to the factory");
    std::erase_if(request.Headers, [](const auto& header) { return header.second.empty(); });
    return request;
}

void RequestFactory::Finish(const WebResponse& response, bool isError) {
    ServiceCall& call = _queue.front();
    _knowsNames |= EchoesName(call, response);
    const bool hasNoResponse = HasNoResponse(call, response, isError);

    // The line was down for other calls too, and is back: retry overdue calls at once.
    if (!call.IsOverdue && std::exchange(_isLineSilent, hasNoResponse) && !hasNoResponse)
        RetryOverdueNow();

    // Retry once, but not after a time-out: the retry would probably time out as well.
    if (hasNoResponse && _knowsNames && !response.HasTimedOut && !std::exchange(call.WasSentTwice, true))
        return SendNext();

    // A single time-out may be the fault of the call. After two in a row, all queued calls would probably
    // time out as well, so they fail now. If an overdue call times out, only the overdue calls fail.
    const bool isSecond = std::exchange(_hasTimedOut, response.HasTimedOut);
    auto count = response.HasTimedOut && (isSecond || call.IsOverdue)
                     ? std::ranges::count(_queue, call.IsOverdue, &ServiceCall::IsOverdue)
                     : 1;
    for (; count > 0; --count) {
        End(_queue.front(), response, isError);
        _queue.pop_front();
    }
    if (!_queue.empty())
        SendNext();
}

void RequestFactory::End(const ServiceCall& call, const WebResponse& response, bool isError) {
    RequestInfo info{.Code = FindFailure(call, response, isError),
                     .EndpointUrl = call.GetEndpointUrl(ServerRootUrl),
                     .QueryString = call.QueryString,
                     .ResponseHeaders = response.Headers,
                     .ServerResponse = isError ? response.Error : response.Body,
                     .Id = call.Id};
    std::shared_ptr<const void> record;
    if (info.Code != ApplicationCode::None) {
        info.HttpStatusCode = int(info.Code);
        ReadRefusal(info);
        if (info.Code == ApplicationCode::HttpServerNotImplemented)
            LogWarning(call.ToString() + ": " + info.Description);
        if (info.Code == ApplicationCode::SessionTokenExpired)
            EndSession(Authenticator, _clock.ServerNow());
    } else {
        record = Read(call, response);
        if (!record && !call.IsOverdue)  // a retry has no types to name
            LogWarning(call.ToString() + ": the response can't be read");
        info.Code = record ? ApplicationCode(response.Status) : ApplicationCode::HttpClientError;
        info.HttpStatusCode = int(info.Code);
    }

    // If the call was sent twice, the first attempt may have succeeded although the second was refused.
    const bool mayHaveBought = call.IfLost == IfLost::IsRefunded && call.WasSentTwice;
    const bool isSettled = EchoesName(call, response) && (record || (IsRefusal(info) && !mayHaveBought));
    if (isSettled)
        Kept.Settle(call.Name);
    else if (call.IsOverdue) {  // so that retries take about a tenth of the time
        _overdueRestUntil = _clock.FixedTime() + 10 * (_clock.FixedTime() - _overdueTriedAt);
        _isLineSilent = false;
    }
    if (BingoService::EventBus && !record)
        Guard([] { BingoService::EventBus->Send(OnRequestFailed()); });
    if (BingoService::EventBus && call.IsOverdue && isSettled)
        Guard([&] { BingoService::EventBus->Send(OnOverdueResponse{response.Body}); });
    if (call.IsOverdue)
        return;

    if (record)
        return call.Succeed(record.get(), info);
    info.WillBeRetried = Kept.Has(call.Name);
    call.Fail(info, GlobalFailureHandlers);
}

// Parses the body, and starts the new session if the response contains one. Returns null if the body can't be
// read.
std::shared_ptr<const void> RequestFactory::Read(const ServiceCall& call, const WebResponse& response) {
    const std::string sessionToken = GetHeader(response.Headers, Headers::XSessionToken);
    if (!sessionToken.empty() && !call.IsExternalCall() && call.Account == AccountName())
        StartSession(Authenticator->UserId, Authenticator->UserToken, sessionToken,
                     GetHeader(response.Headers, Headers::XSessionSalt),
                     GetHeader(response.Headers, Headers::XSessionExpiry));

    // Without the name, a gateway has responded: its JSON would pass for any record, and its page where no
    // body is expected.
    const bool needsName = !call.IsOpen || (!call.ReadResponse && !response.Body.empty());
    if (needsName && _knowsNames && !call.IsExternalCall() && !EchoesName(call, response))
        return nullptr;
    try {
        return call.ReadResponse ? call.ReadResponse(response) : std::make_shared<NoResponse>();
    } catch (const std::exception&) {  // not logged: the message could contain secrets
        return nullptr;
    }
}

}  // namespace bingo
