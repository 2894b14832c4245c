#include "server/HttpServer.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <semaphore>

#include "online/records/BnStart.h"
#include "online/records/HealthCheck.h"
#include "online/request/RequestFactory.h"
#include "server/AllServices.h"

namespace bingo {

// The game's requests over real connections, with a line for each that leaves and for each that ends.
class HttpServerTest : public testing::Test, IWebClient {
  protected:
    HttpServerTest() {
        AddHealthCheck(Server);
        Server.On<BnSyncRequest>([](const BnSyncRequest&, ServerUser*) { return BnSyncResponse(); });
        Server.On<GetInventoryRequest>([this](const GetInventoryRequest&, ServerUser*) {
            IsAsked.release();
            MayAnswer.acquire();
            return GetInventoryResponse();
        });
        Server.State.Users["42"] = {.Id = "42", .AccountSecret = "secret", .SecretSalt = "salt"};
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

    Clock ServerTime;
    Services Server{"test-secret", ServerTime};
    std::binary_semaphore IsAsked{0}, MayAnswer{0};
    std::optional<HttpServer> Http;

    Clock Time;
    RoutineRunner Async;
    WebClient Web;
    CallHelper Calls{Async, *this};
    RequestFactory Factory{Calls, Time, "test-secret"};
    int Waiting = 0;
    std::string Trace = "\n";
};

TEST_F(HttpServerTest, AnswersRequestsInTurnBesideDownloads) {
    Ask<HealthcheckRequest>();
    Ask<BnSyncRequest>();
    Ask<GetSupportedVersionsRequest>();
    int downloads = 0;
    for (int i = 0; i < 3; ++i)
        Calls.Download<TextAsset>(Http->Url() + "/bundles/manifest.bundle",
                                  [&](const auto& manifest) { downloads += manifest != nullptr; });
    WaitForAll();
    EXPECT_EQ(downloads, 3);

    Factory.StartSession("42", "secret", "old", "salt", "00:04");
    Ask<BnSyncRequest>();
    Ask<BnSyncRequest>();
    WaitForAll();

    // The server takes its time, and the game doesn't wait for it.
    Ask<GetInventoryRequest>();
    Ask<BnSyncRequest>();
    for (Async.Step(); !IsAsked.try_acquire();)
        Web.Poll();
    for (int step = 0; step < 30 * Clock::StepsPerSecond; ++step)
        Async.Step();
    MayAnswer.release();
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

}  // namespace bingo
