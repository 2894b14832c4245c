#include "platform/sdk/SocialStandIn.h"

#include "foundation/Reply.h"
#include "foundation/fields/Convert.h"
#include "platform/sdk/StandIn.h"
#include "platform/system/CredentialStore.h"
#include "platform/system/Web.h"

namespace bingo {
namespace {

constexpr auto LoginKey = "neighbours.login";  // a credential
constexpr double TimeoutSeconds = 20;
constexpr long Unauthorized = 401;

Routine<> StoreResult(Routine<SocialResult> call, std::shared_ptr<SocialResult> result) {
    *result = co_await call;
}

std::string JoinNames(const List<neighbours::Name>& people) {
    std::string names;
    for (const neighbours::Name& person : people)
        names += (names.empty() ? "" : ", ") + person.name;
    return names;
}

}  // namespace

// Deletes the stored login first if the server no longer knows it.
void SocialStandIn::Init(std::function<void()> onInitialized) {
    _hasInitBegun = true;
    _waitingForInit.push_back(std::move(onInitialized));
    if (_waitingForInit.size() > 1)
        return;
    _host.Record("social", "init");
    Run([this] { return CheckLogin(); },
        [this](const SocialResult&) {
            _isInitialized = true;
            for (const auto& waiting : std::exchange(_waitingForInit, {}))
                Guard(waiting);
        });
}

// Renews the login, so that only a long absence ends it.
Routine<SocialResult> SocialStandIn::CheckLogin() {
    if (!IsLoggedIn())
        co_return SocialResult();
    const SocialResult response = co_await Fetch("/renew", "{}");
    if (!response.IsSuccess())
        co_return SocialResult();
    const auto renewed = FromJson<neighbours::Login>(response.RawResult);
    if (renewed.token == GetStoredLogin().token)  // the player may have logged out meanwhile
        _credentials.Set(LoginKey, ToJson(renewed));
    co_return SocialResult();
}

void SocialStandIn::ActivateApp() {
    _host.Record("social", "activate");
}

// Grants all permissions, since this social network has nothing to keep from the game.
void SocialStandIn::LogIn(const std::vector<std::string>&, OnResult onResult) {
    _waitingForLogin.push_back(std::move(onResult));
    if (_waitingForLogin.size() > 1)
        return;
    Run([this] { return ChooseSeat(); },
        [this](const SocialResult& result) {
            for (const OnResult& waiting : std::exchange(_waitingForLogin, {}))
                Guard([&] { waiting(result); });
        });
}

Routine<SocialResult> SocialStandIn::ChooseSeat() {
    SocialResult result = co_await Fetch("/seats");
    if (!result.IsSuccess())
        co_return result;
    const auto seats = FromJson<List<neighbours::Name>>(result.RawResult);
    std::vector<Choice> choices;
    for (const neighbours::Name& seat : seats)
        choices.push_back({seat.name, seat.name});
    const auto chosen = co_await Ask("StandIn_Social_Login", _host.Localize("StandIn_Social_Seats"), choices);
    if (!chosen)
        co_return SocialResult{.Cancelled = true};

    result = co_await Fetch("/login", ToJson(neighbours::Login{.id = seats[*chosen].id}));
    if (!result.IsSuccess())
        co_return result;
    _credentials.Set(LoginKey, ToJson(FromJson<neighbours::Login>(result.RawResult)));
    co_return SocialResult{.Token = GetCurrentToken()};
}

void SocialStandIn::LogOut() {
    const std::string token = GetStoredLogin().token;
    if (token.empty())
        return;
    _credentials.Delete(LoginKey);
    Run([this, token] { return Fetch("/logout", "{}", token); }, [](const SocialResult&) {});
}

std::optional<AccessToken> SocialStandIn::GetCurrentToken() const {
    const neighbours::Login login = GetStoredLogin();
    if (!_hasInitBegun || login.token.empty() || login.expiry < _host.Stage.Time.ServerNow())
        return std::nullopt;
    return AccessToken{login.id, login.token};
}

neighbours::Login SocialStandIn::GetStoredLogin() const {
    try {
        const std::string* const stored = _credentials.Find(LoginKey);
        return stored ? FromJson<neighbours::Login>(*stored) : neighbours::Login();
    } catch (const std::exception&) {
        return {};  // the next login replaces what can't be read
    }
}

// Queries only this social network, so that the URL of a next page can't lead the token elsewhere.
void SocialStandIn::GetGraph(const std::string& query, OnResult onResult) {
    const std::string graph = GetRoot() + "/graph";
    std::string path = query.starts_with(graph + "/") ? query.substr(graph.size()) : query;
    if (path.starts_with('?'))
        path.insert(0, "/");
    if (path.starts_with('/'))
        Run([this, path] { return Fetch("/graph" + path); }, onResult);
    else
        _host.Later([onResult] { onResult({.Error = "Not a URL of this network"}); });
}

void SocialStandIn::FeedShare(const FeedPost& post, OnResult onResult) {
    neighbours::Message message{.text = post.LinkName, .link = post.Link, .picture = post.Picture};
    if (!post.ToId.empty())
        message.to = {post.ToId};
    Run([this, message] { return Confirm("/posts", "StandIn_Social_Post", message); }, onResult);
}

void SocialStandIn::SendAppRequest(const AppRequest& request, OnResult onResult) {
    neighbours::Message message{.to = request.To,
                                .filters = request.Filters,
                                .excludeIds = request.ExcludeIds,
                                .maxRecipients = request.MaxRecipients,
                                .title = request.Title,
                                .text = request.Message,
                                .data = request.Data};
    if (message.to.empty() && message.filters.empty())
        message.filters = {"all"};
    Run([this, message] { return Confirm("/requests", "StandIn_Social_Request", message); }, onResult);
}

// Sends a message once the player has confirmed it.
Routine<SocialResult> SocialStandIn::Confirm(std::string path, std::string titleKey,
                                             neighbours::Message message) {
    SocialResult result = co_await Fetch("/recipients", ToJson(message));
    if (!result.IsSuccess())
        co_return result;
    const std::string names = JoinNames(FromJson<List<neighbours::Name>>(result.RawResult));
    std::string text = message.title.empty() ? message.text : Text(message.title + "\n" + message.text);
    if (!names.empty())
        text += "\n" + _host.Localize("StandIn_Social_To") + " " + names;

    const std::vector<Choice> send{{"Send", _host.Localize("StandIn_Social_Send")}};
    if (!co_await Ask(titleKey, text, send))
        co_return SocialResult{.Cancelled = true};
    result = co_await Fetch(path, ToJson(message));
    if (result.IsSuccess())
        result.RequestId = FromJson<Value>(result.RawResult)["request"].ValueOr("");
    co_return result;
}

// Returns the index of the choice, or nothing if cancelled.
Routine<std::optional<std::size_t>> SocialStandIn::Ask(std::string titleKey, std::string text,
                                                       std::vector<Choice> choices) {
    const Reply<std::size_t> chosen;
    const Ref<StandInDialog> dialog = &StandInDialog::Show(_host.Stage, _host.Localize(titleKey), text);
    for (std::size_t i = 0; i < choices.size(); ++i)
        dialog->AddChoice(choices[i].Name, choices[i].Caption, chosen.With(i));
    dialog->AddChoice("Cancel", _host.Localize("StandIn_Social_Cancel"), {});
    dialog->SetCancel([] {});
    while (dialog)
        co_await NextStep();
    co_return chosen.Take();
}

void SocialStandIn::Run(Call call, OnResult onResult) {
    const auto result = std::make_shared<SocialResult>();
    const auto respond = [result, onResult] { Guard([&] { onResult(*result); }); };
    _host.Stage.Routines.Enqueue([call, result] { return StoreResult(call(), result); }, respond,
                                 [result, respond](const std::exception&) {
                                     result->Error = "The network's response can't be read";
                                     respond();
                                 });
}

Routine<SocialResult> SocialStandIn::Fetch(std::string path, std::string body) {
    return Fetch(std::move(path), std::move(body), GetCurrentToken().value_or(AccessToken()).TokenString);
}

// Sends a POST if there is a body.
Routine<SocialResult> SocialStandIn::Fetch(std::string path, std::string body, std::string token) {
    WebRequest request{.Url = GetRoot() + path, .Method = body.empty() ? "GET" : "POST", .Body = body};
    if (!token.empty())
        request.Headers["Authorization"] = "Bearer " + token;
    const std::shared_ptr<const WebResponse> response = _web.Send(std::move(request));

    const Clock& clock = _host.Stage.Time;
    for (const double end = clock.RealTime() + TimeoutSeconds; !response->IsDone; co_await NextStep())
        if (clock.RealTime() > end)
            co_return SocialResult{.Error = "The network doesn't respond"};

    if (response->Status == Unauthorized && !token.empty() && token == GetStoredLogin().token)
        _credentials.Delete(LoginKey);
    if (!response->Error.empty())
        co_return SocialResult{.Error = response->Error};
    if (response->Status != 200)
        co_return SocialResult{.Error = "The network refused the request with status " +
                                        std::to_string(response->Status)};
    co_return SocialResult{.RawResult = response->Body};
}

std::string SocialStandIn::GetRoot() const {
    std::string server = _host.Setting("client.ServerUrl");
    if (server.ends_with('/'))
        server.pop_back();
    return server.append(neighbours::Root);
}

void SocialStandIn::LogEvent(const std::string& name, const Parameters& parameters) {
    _host.Record("social", "event", {{"name", name}, {"parameters", parameters}});
}

void SocialStandIn::LogPurchase(float price, const std::string& currency, const Parameters& parameters) {
    _host.Record("social", "purchase",
                 {{"price", price}, {"currency", currency}, {"parameters", parameters}});
}

}  // namespace bingo
