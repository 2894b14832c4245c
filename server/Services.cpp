#include "server/Services.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/saving/Files.h"
#include "online/request/Authenticator.h"
#include "online/request/Headers.h"
#include "platform/system/Resources.h"
#include "server/RouteList.h"

namespace bingo {

namespace {

constexpr auto CacheControl = "Cache-Control";

using Values = std::map<std::string, std::string, std::less<>>;  // parameters from the URL, still escaped

// Removes and returns the text before the separator, and drops the separator.
std::string_view TakeUntil(std::string_view& text, char separator) {
    const auto end = std::min(text.find(separator), text.size());
    const std::string_view part = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return part;
}

// Returns whether the path fits the route, and reads the values of the names in braces.
bool Match(std::string_view route, std::string_view path, Values& values) {
    values.clear();
    bool hasPart = true;  // a trailing slash is followed by an empty part
    while (!route.empty() && hasPart) {
        hasPart = path.find('/') != path.npos;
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

// Reads the record from the body, then from the URL.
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

// Refuses users without access. The token of an external provider doesn't count as a session here, even on
// routes that accept one.
void CheckAccess(Access who, const Caller& user) {
    const bool needsUser =
        who != Access::Open && who != Access::Optional && who != Access::OptionalOrExternal;
    if (needsUser && !user.Id)
        throw Refusal(ApplicationCode::SessionTokenRequired, "Log in first");
    if (who == Access::Admin)
        throw Refusal(ApplicationCode::HttpForbidden, "Nobody is an administrator here");
}

}  // namespace

std::string SiteRequest::GetValue(std::string_view name) const {
    for (std::string_view rest = Query; !rest.empty();)
        if (std::string_view value = TakeUntil(rest, '&'); TakeUntil(value, '=') == name)
            return std::string(value);
    return "";
}

std::string ReadContentFile(const std::string& folder, std::string_view name) {
    const bool isInFolder = !name.empty() && name.find('/') == name.npos && !name.starts_with('.');
    const auto file =
        isInFolder ? ReadFile(ContentFolder() + folder + "/" + std::string(name)) : std::nullopt;
    if (!file)
        throw Refusal(ApplicationCode::HttpNotFound,
                      fmt::format("There is no {} among the {}", name, folder));
    return *file;
}

Services::Services(std::string secret, const Clock& clock, ServerOptions options,
                   std::shared_ptr<const ServerContent> content)
    : Options(std::move(options)),
      Content(std::move(content)),
      Time(clock),
      Chance(Options.Seed ? SystemRandom(*Options.Seed) : SystemRandom()),
      Db(Options.File),
      _signer(std::move(secret)) {
    Sites["/bundles/"] = [](const SiteRequest& request) {
        return SiteFile{ReadContentFile("bundles", request.Path), "application/octet-stream"};
    };
    Sites["/pages/"] = [](const SiteRequest& request) {
        return SiteFile{ReadContentFile("pages", request.Path),
                        request.Path.ends_with(".css") ? "text/css" : SiteFile::Html};
    };
}

WebResponse Services::Respond(const WebRequest& request) {
    // A cached health check would put the game's clock back.
    WebResponse response{.IsDone = true,
                         .Status = 200,
                         .Headers = {{Headers::ContentType, "application/json"}, {CacheControl, "no-store"}}};
    // Refusals have the name too: it shows that the services have responded, and that they support names.
    if (const std::string name = GetHeader(request.Headers, Headers::XCallName); !name.empty())
        response.Headers[Headers::XCallName] = name;
    FailedRequestResponse refused;
    try {
        // Dropped on failure, as the new session in them is rolled back too.
        HeaderMap headers = response.Headers;
        response.Body = Serve(request, headers);
        response.Headers = std::move(headers);
        return response;
    } catch (const Refusal& refusal) {
        const int code = int(refusal.Code);
        refused = {code >= 400 && code < 600 ? code : 400, code, refusal.what()};
    } catch (const std::exception& error) {
        refused = {500, 500, error.what()};
    }
    // Clients that mute errors get the HTTP status 200, and the real one in this header.
    response.Headers[Headers::XHttpErrorStatus] = std::to_string(refused.Status);
    if (GetHeader(request.Headers, Headers::XHttpErrorsMute) != "true")
        response.Status = refused.Status;
    response.Body = ToJson(refused);
    return response;
}

std::string Services::Serve(const WebRequest& request, HeaderMap& headers) {
    std::string_view query = request.Url;
    query.remove_prefix(std::min(query.find('/', query.find("//") + 2), query.size()));
    const std::string serverUrl = request.Url.substr(0, request.Url.size() - query.size());
    const std::string_view path = TakeUntil(query, '?');
    for (const auto& [root, site] : Sites) {
        if (!path.starts_with(root))
            continue;
        SiteFile file = site({request, serverUrl + root, path.substr(root.size()), query});
        headers[Headers::ContentType] = file.ContentType;
        if (root == "/bundles/")  // whose addresses change with them
            headers.erase(CacheControl);
        return std::move(file.Body);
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
                      "Nothing responds here. " + DescribeRoute(*route));

    std::string body;
    Db.Transact([&] {
        Caller user = Identify(request.Headers, headers);
        user.ServerUrl = serverUrl;
        user.CallName = GetHeader(request.Headers, Headers::XCallName);
        user.Progress = GetHeader(request.Headers, Headers::XProgress);
        const std::string owner =
            user.Id ? std::to_string(user.Id) : GetHeader(request.Headers, Headers::XExtAuthUid);
        if (GetHeader(request.Headers, Headers::XChecksum) != _signer.CalculateSignature(request.Url, owner))
            throw Refusal(ApplicationCode::HttpForbidden, "Signed with another secret");
        CheckAccess(route->Who, user);
        body = ServeOnce(route->Who, user, [&] {
            return service->second.ServeAsJson(
                [&](const TypeEntry& type, void* record) { ReadRequest(type, record, request.Body, values); },
                user);
        });
    });
    return body;
}

// Handles a request, unless its name is already in CallLog. Responses of open routes aren't kept there, as
// some have secrets.
std::string Services::ServeOnce(Access who, const Caller& user, const std::function<std::string()>& serve) {
    if (user.CallName.size() > CallLog::MaxNameLength)
        throw Refusal(ApplicationCode::HttpBadRequest, "The name of the call is too long");
    if (user.CallName.empty() || !user.Id || who == Access::Open)
        return serve();
    if (const std::optional<std::string> response = Calls.FindResponse(user.Id, user.CallName))
        return *response;
    const std::int64_t changes = Db.CountChanges();
    const std::string response = serve();
    if (Db.CountChanges() != changes)
        Calls.Keep(user.Id, user.CallName, Time.UtcNow(), response);
    return response;
}

// Returns the user of the session. With a proof instead of a session, starts a new one and adds it to the
// response.
Caller Services::Identify(const HeaderMap& request, HeaderMap& response) {
    if (request.contains(Headers::XRenewSessionUid)) {
        const auto account = Users.Find(GetHeader(request, Headers::XRenewSessionUid));
        if (!account || !account->IsProvenBy(GetHeader(request, Headers::XRenewSessionToken)))
            throw Refusal(ApplicationCode::SessionTokenInvalid, "No such session");
        response[Headers::XSessionToken] = Users.StartSession(account->Id);
        response[Headers::XSessionExpiry] = ServerSession::Duration;
        response[Headers::XSessionSalt] = account->Salt;
        return {account->Id, response[Headers::XSessionToken]};
    }

    const std::string token = GetHeader(request, Headers::XSessionToken);
    if (token.empty())
        return {};
    const std::optional<ServerSession> session = Users.FindSession(token);
    if (!session)
        throw Refusal(ApplicationCode::SessionTokenInvalid, "No such session");
    if (session->Expiry < Time.UtcNow())
        throw Refusal(ApplicationCode::SessionTokenExpired, "The session has ended");
    return {session->UserId, token};
}

}  // namespace bingo
