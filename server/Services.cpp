#include "server/Services.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/Files.h"
#include "online/request/Authenticator.h"
#include "platform/Resources.h"
#include "server/RouteList.h"

namespace bingo {

FIELDS(ServerUser, Id, AccountSecret, SecretSalt, SessionToken, SessionExpiry)
FIELDS(ServerState, Users)

namespace {

constexpr const char* SessionDuration = "01:00:00";

using Values = std::map<std::string, std::string, std::less<>>;  // still escaped

std::string Find(const HeaderMap& headers, std::string_view name) {
    const auto found = headers.find(name);
    return found == headers.end() ? "" : found->second;
}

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
    bool isGood = type.Kind == Kind::List || FromText(type, value, UnescapeUri(text));
    while (type.Kind == Kind::List && !text.empty())
        isGood &= FromText(type.Elements->ElementType(), type.Elements->Add(value, {}),
                           UnescapeUri(TakeUntil(text, ',')));
    if (!isGood)
        throw Refusal(ApplicationCode::HttpBadRequest, field.Name + " has a wrong value");
}

std::string ReadBundle(std::string_view name) {
    const bool isInFolder = name.find('/') == name.npos && !name.starts_with('.');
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
    WebResponse response{.IsDone = true, .Status = 200};
    FailedRequestResponse refused;
    try {
        response.Body = Serve(request, response.Headers);
        _store.Set("State", ToJson(State));
        return response;
    } catch (const Refusal& refusal) {
        const int code = int(refusal.Code);
        refused = {code < 600 ? code : 400, code, refusal.what()};
    } catch (const std::exception& error) {
        refused = {500, 500, error.what()};
    }
    // Who asks for it gets the status in a header only.
    response.Headers["X-Http-Error-Status"] = std::to_string(refused.Status);
    if (Find(request.Headers, "X-Http-Errors-Mute") != "true")
        response.Status = refused.Status;
    response.Body = ToJson(refused);
    return response;
}

std::string Services::Serve(const WebRequest& request, HeaderMap& answer) {
    std::string_view query = request.Url;
    query.remove_prefix(std::min(query.find('/', query.find("//") + 2), query.size()));
    const std::string_view path = TakeUntil(query, '?');
    if (path.starts_with("/bundles/"))
        return ReadBundle(path.substr(9));
    Values values;
    const auto route = std::ranges::find_if(Routes(), [&](const RouteEntry& entry) {
        return entry.Method == request.Method && Match(entry.Path, path, values);
    });
    if (route == Routes().end())
        throw Refusal(ApplicationCode::HttpNotFound, fmt::format("There is no {} {}", request.Method, path));
    while (!query.empty()) {
        std::string_view value = TakeUntil(query, '&');
        const std::string_view name = TakeUntil(value, '=');
        values[std::string(name)] = value;
    }

    ServerUser* const user = FindUser(request, answer);
    if (!user && route->Who != Access::Open)
        throw Refusal(ApplicationCode::SessionTokenRequired, "Log in first");
    if (route->Who == Access::Admin)
        throw Refusal(ApplicationCode::HttpForbidden, "Nobody is an administrator here");

    const auto service = _services.find(route->Request);
    if (service == _services.end())
        throw Refusal(ApplicationCode::HttpServerNotImplemented,
                      "Nothing answers yet. " + DescribeRoute(*route));
    const auto read = [&](const TypeEntry& type, void* record) {
        if (!request.Body.empty())
            ReadJson(type, record, request.Body);
        for (const MemberEntry& field : type.Fields)
            if (const auto value = values.find(field.Name); value != values.end())
                ReadValue(field, record, value->second);
    };
    return service->second(read, user);
}

// None without a session. When the user asks for the next one, the answer brings it.
ServerUser* Services::FindUser(const WebRequest& request, HeaderMap& answer) {
    const std::string token = Find(request.Headers, "X-Session-Token");
    const std::string renewalId = Find(request.Headers, "X-Session-Renew-Uid");
    ServerUser* user = State.Users.Find(renewalId);
    if (user &&
        ToProof(user->AccountSecret, user->SecretSalt) != Find(request.Headers, "X-Session-Renew-Token"))
        user = nullptr;
    if (user) {
        StartSession(*user);
        answer = {{"X-Session-Token", user->SessionToken},
                  {"X-Session-Expiry", SessionDuration},
                  {"X-Session-Salt", user->SecretSalt}};
    }
    for (auto& [id, other] : State.Users)
        if (!token.empty() && other.SessionToken == token)
            user = &other;

    if (!user && !(token + renewalId).empty())
        throw Refusal(ApplicationCode::SessionTokenInvalid, "No such session");
    if (user && user->SessionExpiry < Time.UtcNow())
        throw Refusal(ApplicationCode::SessionTokenExpired, "The session has ended");
    const std::string owner = user ? user->Id : Find(request.Headers, "X-Auth-Uid");
    if (Find(request.Headers, "X-Checksum") != _signer.CalculateSignature(request.Url, owner))
        throw Refusal(ApplicationCode::HttpForbidden, "Signed with another secret");
    return user;
}

void Services::StartSession(ServerUser& user) const {
    user.SessionToken = MakeSecret();
    user.SessionExpiry = Time.UtcNow() + *DurationFromText(SessionDuration);
}

}  // namespace bingo
