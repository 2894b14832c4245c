#include "server/HttpServer.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <unistd.h>

#include <semaphore>

#include "online/records/BnStart.h"
#include "online/records/HealthCheck.h"
#include "online/request/RequestFactory.h"
#include "server/AllServices.h"

namespace bingo {

// Sends the game's requests over real connections. Trace lists each request, and the end of each call.
class HttpServerTest : public testing::Test, IWebClient {
  protected:
    HttpServerTest() {
        AddHealthCheck(Server);
        Server.On<BnSyncRequest>([](const BnSyncRequest&, const Caller&) { return BnSyncResponse(); });
        Server.On<GetInventoryRequest>([this](const GetInventoryRequest&, const Caller&) {
            IsAsked.release();
            MayRespond.acquire();
            return GetInventoryResponse();
        });
        Factory.ServerRootUrl = Http.emplace(Server, 0).Url();
    }

    std::shared_ptr<const WebResponse> Send(WebRequest request) override {
        Trace += request.Method + " " + request.Url.substr(Http->Url().size());
        for (const char* const name :
             {Headers::XChecksum, Headers::XSessionToken, Headers::XRenewSessionToken})
            if (request.Headers.contains(name))
                Trace += fmt::format(", {}", name);
        Trace += "\n";
        return Web.Send(std::move(request));
    }
    template <class Request>
    void Ask() {
        ++Waiting;
        const auto note = [this](const RequestInfo& info) {
            --Waiting;
            Trace += fmt::format("    {} {}\n", info.EndpointUrl.substr(Http->Url().size()),
                                 AsApplicationCodeString(info.Code));
            return true;
        };
        Factory.Call<Request>()
            .WithSuccessHandler([note](const auto&, const RequestInfo& info) { note(info); })
            .WithFailureHandler(note)
            .Execute();
    }
    void WaitForAll() {
        for (; Waiting > 0; Async.Step())
            Web.Wait();
    }

    // Sends a text over a new connection, and leaves it open.
    int Begin(const std::string& request) {
        const std::string port = Http->Url().substr(Http->Url().rfind(':') + 1);
        const sockaddr_in address{AF_INET, htons(std::stoi(port)), {htonl(INADDR_LOOPBACK)}};
        const int connection = ::socket(AF_INET, SOCK_STREAM, 0);
        EXPECT_EQ(::connect(connection, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
        ::send(connection, request.data(), request.size(), MSG_NOSIGNAL);
        return connection;
    }

    Clock ServerTime;
    Services Server{"test-secret", ServerTime};
    std::binary_semaphore IsAsked{0}, MayRespond{0};
    std::optional<HttpServer> Http;

    Clock Time;
    RoutineRunner Async;
    WebClient Web;
    CallHelper Calls{Async, *this};
    RequestFactory Factory{Calls, Time, "test-secret"};
    int Waiting = 0;
    std::string Trace = "\n";
};

TEST_F(HttpServerTest, RespondsInOrderDuringDownloads) {
    Ask<HealthcheckRequest>();
    Ask<BnSyncRequest>();
    Ask<GetSupportedVersionsRequest>();
    int downloads = 0;
    for (int i = 0; i < 3; ++i)
        Calls.Download<TextAsset>(Http->Url() + "/bundles/manifest.bundle",
                                  [&](const auto& manifest) { downloads += manifest != nullptr; });
    WaitForAll();
    EXPECT_EQ(downloads, 3);

    const ServerAccount account = Server.Users.Create();
    // Sessions are renewed from five minutes before their end, so this one with the next request.
    Factory.StartSession(ToText(account.Id), account.Secret, "old", account.Salt, "00:04");
    Ask<BnSyncRequest>();
    Ask<BnSyncRequest>();
    WaitForAll();

    // The game times out and goes on while the server is slow.
    Ask<GetInventoryRequest>();
    Ask<BnSyncRequest>();
    for (Async.Step(); !IsAsked.try_acquire();)
        Web.Poll();
    for (int step = 0; step < 30 * Clock::StepsPerSecond; ++step)
        Async.Step();
    MayRespond.release();
    WaitForAll();

    EXPECT_EQ(Trace, R"(
GET /healthcheck, X-Checksum
GET /bundles/manifest.bundle
GET /bundles/manifest.bundle
GET /bundles/manifest.bundle
    /healthcheck HttpOk
POST /bn/sync, X-Checksum
    /bn/sync SessionTokenRequired
GET /versions, X-Checksum
    /versions HttpServerNotImplemented
POST /bn/sync, X-Checksum, X-Session-Renew-Token
    /bn/sync HttpOk
POST /bn/sync, X-Checksum, X-Session-Token
    /bn/sync HttpOk
GET /inv, X-Checksum, X-Session-Token
    /inv HttpClientError
POST /bn/sync, X-Checksum, X-Session-Token
    /bn/sync HttpOk
)");
}

TEST_F(HttpServerTest, LetsCachesKeepOnlyBundles) {
    for (const auto& [path, status, mayBeKept] : {std::tuple("/bundles/data.bundle", 200, true),
                                                  {"/bundles/missing.bundle", 404, false},
                                                  {"/healthcheck", 403, false}}) {
        const auto response = Web.Send({.Url = Http->Url() + path});
        Web.Wait();
        EXPECT_EQ(response->Status, status) << path;
        EXPECT_EQ(response->Headers.contains("Cache-Control"), !mayBeKept) << path;
    }
}

// The proxy passes requests on over plain http, but they are signed for the address that the game uses.
TEST_F(HttpServerTest, WorksBehindAReverseProxy) {
    for (const std::string scheme : {"https", "http"}) {
        const std::string path = "/healthcheck?clientType=Editor&clientVersion=1";
        const std::string root = scheme + "://bingo.example";
        const std::string checksum = TamperProofing("test-secret").CalculateSignature(root + path, "");
        const auto response = Web.Send(
            {.Url = Http->Url() + path,
             .Headers = {
                 {"Host", "bingo.example"}, {"X-Forwarded-Proto", scheme}, {Headers::XChecksum, checksum}}});
        Web.Wait();
        const auto health = FromJson<HealthcheckResponse>(response->Body);
        ASSERT_TRUE(health.config) << response->Body;
        EXPECT_THAT(health.config->Values, testing::Contains(root + "/pages/rate.html"));
    }
}

TEST_F(HttpServerTest, RefusesUnboundedBodies) {
    const std::pair<std::string, std::string> cases[] = {
        {"Content-Encoding: gzip\r\nContent-Length: 1000\r\n\r\n", "415"},
        // The library may refuse this one itself, with 400.
        {"Transfer-Encoding: chunked\r\nContent-Length: 10\r\n\r\n", "4"},
        {"\r\n", "411"},
        {"Content-Length: 2000000\r\n\r\n" + std::string(2'000'000, ' '), "413"}};
    for (const auto& [rest, status] : cases) {
        const int connection = Begin("POST /users HTTP/1.1\r\n" + rest);
        std::string response(12, ' ');
        ::recv(connection, response.data(), response.size(), MSG_WAITALL);
        ::close(connection);
        EXPECT_TRUE(response.starts_with("HTTP/1.1 " + status)) << response;
    }
}

TEST_F(HttpServerTest, SlowConnectionsDontBlockOthers) {
    std::vector<int> slow;
    for (int i = 0; i < 40; ++i) {
        slow.push_back(Begin("GET /healthcheck HT"));
        ::usleep(2000);  // lets the server accept it
    }
    const Clock watch(Clock::Pace::RealTime);
    Ask<HealthcheckRequest>();
    WaitForAll();
    EXPECT_LT(watch.RealTime(), 3);  // the server waits longer than this for slow requests
    EXPECT_TRUE(Trace.ends_with("HttpOk\n")) << Trace;
    std::ranges::for_each(slow, ::close);
}

}  // namespace bingo
