#include "server/Services.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/saving/Files.h"
#include "online/request/Authenticator.h"
#include "online/request/Headers.h"
#include "platform/system/Resources.h"
#include "server/RouteList.h"

namespace bingo {

FIELDS(ServerUser, Id, AccountSecret, SecretSalt, SessionToken, SessionExpiry)
FIELDS(ServerState, Users)

namespace {

constexpr const char* SessionDuration = "01:00:00";

using Values = std::map<std::string, std::string, std::less<>>;  // still escaped

// Takes the text in front of the separator off, and the separator too.
std::string_view TakeUntil(std::string_view& text, char separator) {
    const auto end = std::min(text.find(separator), text.size());
    const std::string_view part = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return part;
}

// Whether the path is one of the route. The names in braces get their values from it.
bool Match(std::string_view route, std::string_view path, Values& values) {
    values.clear();
    while (!route.empty() && !path.empty()) {
        const std::string_view expected = TakeUntil(route, '/');
        const std::string_view part = TakeUntil(path, '/');
        if (expected.starts_with('{'))
            values[std::string(expected.substr(1, expected.size() - 2))] = part;
        else if (expected != part)
            return false;
    }
    return route.empty() && path.empty();
}

void ReadValue(const MemberEntry& field, void* record, std::string_view text) {
    const TypeEntry& type = field.ValueType();
    void* const value = field.In(record);
    if (type.Kind == PrimitiveType::Map)
        return ReadJson(type, value, UnescapeUri(text));
    bool isGood = type.Kind == PrimitiveType::List || FromText(type, value, UnescapeUri(text));
    while (type.Kind == PrimitiveType::List && !text.empty())
        isGood &= FromText(type.Elements->ElementType(), type.Elements->Add(value, {}),
                           UnescapeUri(TakeUntil(text, ',')));
    if (!isGood)
        throw Refusal(ApplicationCode::HttpBadRequest, field.Name + " has a wrong value");
}

// From the body, and then from the address.
void ReadRequest(const TypeEntry& type, void* record, const std::string& body, const Values& values) {
    try {
        if (!body.empty())
            ReadJson(type, record, body);
    } catch (const std::exception& error) {
        throw Refusal(ApplicationCode::HttpBadRequest,
                      fmt::format("That is no {}: {}", type.Name, error.what()));
    }
    for (const MemberEntry& field : type.Fields)
        if (const auto value = values.find(field.Name); value != values.end())
            ReadValue(field, record, value->second);
}

// No other provider is known here, so its tokens prove nobody.
void CheckAccess(Access who, const ServerUser* user) {
    const bool needsUser =
        who != Access::Open && who != Access::Optional && who != Access::OptionalOrExternal;
    if (needsUser && !user)
        throw Refusal(ApplicationCode::SessionTokenRequired, "Log in first");
    if (who == Access::Admin)
        throw Refusal(ApplicationCode::HttpForbidden, "Nobody is an administrator here");
}

std::string ReadBundle(std::string_view name) {
    const bool isInFolder = !name.empty() && name.find('/') == name.npos && !name.starts_with('.');
    const auto file = isInFolder ? ReadFile(ContentFolder() + "bundles/" + std::string(name)) : std::nullopt;
    if (!file)
        throw Refusal(ApplicationCode::HttpNotFound, fmt::format("There is no bundle {}", name));
    return *file;
}

}  // namespace

Services::Services(std::string secret, const Clock& clock, std::filesystem::path stateFile)
    : Time(clock), _signer(std::move(secret)), _store(std::move(stateFile)) {
    if (const std::string* const state = _store.Find("State"))
        State = FromJson<ServerState>(*state);
}

WebResponse Services::Answer(const WebRequest& request) {
    WebResponse response{
        .IsDone = true, .Status = 200, .Headers = {{Headers::ContentType, "application/json"}}};
    FailedRequestResponse refused;
    try {
        response.Body = Serve(request, response.Headers);
        _store.Set("State", ToJson(State));
        return response;
    } catch (const Refusal& refusal) {
        const int code = int(refusal.Code);
        refused = {code >= 400 && code < 600 ? code : 400, code, refusal.what()};
    } catch (const std::exception& error) {
        refused = {500, 500, error.what()};
    }
    // Who asks for it gets the status in a header only.
    response.Headers[Headers::XHttpErrorStatus] = std::to_string(refused.Status);
    if (GetHeader(request.Headers, Headers::XHttpErrorsMute) != "true")
        response.Status = refused.Status;
    response.Body = ToJson(refused);
    return response;
}

std::string Services::Serve(const WebRequest& request, HeaderMap& answer) {
    std::string_view query = request.Url;
    query.remove_prefix(std::min(query.find('/', query.find("//") + 2), query.size()));
    const std::string_view path = TakeUntil(query, '?');
    if (constexpr std::string_view Bundles = "/bundles/"; path.starts_with(Bundles)) {
        std::string bundle = ReadBundle(path.substr(Bundles.size()));
        answer[Headers::ContentType] = "application/octet-stream";
        return bundle;
    }

    Values values;
    const auto route = std::ranges::find_if(Routes(), [&](const RouteEntry& entry) {
        return entry.Method == request.Method && Match(entry.Path, path, values);
    });
    if (route == Routes().end())
        throw Refusal(ApplicationCode::HttpNotFound, fmt::format("There is no {} {}", request.Method, path));
    while (!query.empty()) {
        std::string_view value = TakeUntil(query, '&');
        const std::string_view name = TakeUntil(value, '=');
        if (!value.empty())
            values.emplace(name, value);
    }

    const auto service = _services.find(route->Request);
    if (service == _services.end())
        throw Refusal(ApplicationCode::HttpServerNotImplemented,
                      "Nothing answers yet. " + DescribeRoute(*route));

    ServerUser* const user = FindUser(request.Headers);
    const std::string owner = user ? user->Id : GetHeader(request.Headers, Headers::XExtAuthUid);
    if (GetHeader(request.Headers, Headers::XChecksum) != _signer.CalculateSignature(request.Url, owner))
        throw Refusal(ApplicationCode::HttpForbidden, "Signed with another secret");
    CheckAccess(route->Who, user);

    if (user && request.Headers.contains(Headers::XRenewSessionUid)) {
        StartSession(*user);
        answer[Headers::XSessionToken] = user->SessionToken;
        answer[Headers::XSessionExpiry] = SessionDuration;
        answer[Headers::XSessionSalt] = user->SecretSalt;
    }
    return service->second(
        [&](const TypeEntry& type, void* record) { ReadRequest(type, record, request.Body, values); }, user);
}

// Who has shown his session, or the proof for the next one. None when the caller names nobody.
ServerUser* Services::FindUser(const HeaderMap& headers) {
    if (headers.contains(Headers::XRenewSessionUid)) {
        ServerUser* const user = State.Users.Find(GetHeader(headers, Headers::XRenewSessionUid));
        if (!user ||
            ToProof(user->AccountSecret, user->SecretSalt) != GetHeader(headers, Headers::XRenewSessionToken))
            throw Refusal(ApplicationCode::SessionTokenInvalid, "No such session");
        return user;
    }

    const std::string token = GetHeader(headers, Headers::XSessionToken);
    if (token.empty())
        return nullptr;
    for (auto& [id, user] : State.Users) {
        if (user.SessionToken != token)
            continue;
        if (user.SessionExpiry < Time.UtcNow())
            throw Refusal(ApplicationCode::SessionTokenExpired, "The session has ended");
        return &user;
    }
    throw Refusal(ApplicationCode::SessionTokenInvalid, "No such session");
}

void Services::StartSession(ServerUser& user) const {
    user.SessionToken = MakeSecret();
    user.SessionExpiry = Time.UtcNow() + *DurationFromText(SessionDuration);
}

}  // namespace bingo
