#include "server/Services.h"

#include <gmock/gmock.h>

#include "app/assets/AssetPaths.h"
#include "app/assets/ProgressProviders.h"
#include "app/assets/ResourceFacade.h"
#include "foundation/LogTest.h"
#include "foundation/saving/FilesTest.h"
#include "online/LocalServer.h"
#include "online/records/HealthCheck.h"
#include "online/request/RequestFactory.h"
#include "server/AllServices.h"
#include "server/RouteList.h"

namespace bingo {

using testing::HasSubstr;

struct PlantResponse {
    Text result;
};
struct PlantFlowersRequest {
    using Route = Post<"/gardens/{garden}/plant", PlantResponse>;
    Text garden;
    List<int> beds;
    bool atNight = false;
};
struct FindFlowersRequest {
    using Route = Get<"/flowers", PlantResponse, Access::Open>;
    List<Text> kinds;
    int limit = 0;
};
struct WaterRequest {
    using Route = Post<"/water", NoResponse>;
};
FIELDS(PlantResponse, result)
FIELDS(PlantFlowersRequest, garden, beds, atNight)
FIELDS(FindFlowersRequest, kinds, limit)
FIELDS(WaterRequest)

class ServicesTest : public testing::Test {
  protected:
    ServicesTest() {
        Factory.ServerRootUrl = "http://127.0.0.1:8080";
        Server.State.Users["42"] = {.Id = "42", .AccountSecret = "secret", .SecretSalt = "salt"};
    }

    template <class Answer>
    std::string Ask(ServiceRequest<Answer> request) {
        std::string result;
        request.WithSuccessHandler([&](const Answer& answer) { result = ToJson(answer); })
            .WithFailureHandler([&](const RequestInfo& failure) {
                result = AsApplicationCodeString(failure.Code) + ": " + failure.Description;
                return true;
            })
            .Execute();
        Async.Step();
        return result;
    }

    Clock Time;
    Services Server{"test-secret", Time};
    RoutineRunner Async;
    CallHelper Calls{Async, Server};
    RequestFactory Factory{Calls, Time, "test-secret"};
};

TEST_F(ServicesTest, AnswersWithTheGamesOwnRecords) {
    Server.On<PlantFlowersRequest>([](const PlantFlowersRequest& request, ServerUser* user) {
        return PlantResponse{user->Id + " " + request.garden + " " + ToJson(request.beds) +
                             ToJson(request.atNight)};
    });
    Server.On<FindFlowersRequest>([](const FindFlowersRequest& request, ServerUser*) {
        return PlantResponse{request.kinds.at(1) + std::to_string(request.limit)};
    });
    EXPECT_EQ(Ask(Factory.Call(FindFlowersRequest{.kinds = {"rose", "a,b&c"}, .limit = 3})),
              R"({"result":"a,b&c3"})");

    Factory.StartSession("42", "secret", "", "salt", "00:00");
    EXPECT_EQ(Ask(Factory.Call(PlantFlowersRequest{.garden = "x/y", .beds = {1, 2}})
                      .WithQueryString("atNight=True")),
              R"({"result":"42 x\/y [1,2]true"})");
}

TEST_F(ServicesTest, RefusesWithTheReason) {
    Server.On<WaterRequest>([](const WaterRequest&, ServerUser*) {});
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "SessionTokenRequired: Log in first");
    EXPECT_THAT(Ask(Factory.Call<PlantFlowersRequest>()), HasSubstr("takes PlantFlowersRequest"));
    EXPECT_EQ(Ask(Factory.Call<FindFlowersRequest>()),
              "HttpServerNotImplemented: Nothing answers yet. GET /flowers takes "
              "FindFlowersRequest {kinds: [text], limit: number} and gives PlantResponse {result: text}");
    Server.On<FindFlowersRequest>([](const FindFlowersRequest&, ServerUser*) { return PlantResponse(); });
    EXPECT_EQ(Ask(Factory.Call<FindFlowersRequest>().WithQueryString("limit=many")),
              "HttpBadRequest: limit has a wrong value");
    EXPECT_THAT(Ask(Factory.Call<FindFlowersRequest>().WithPostBody("{")),
                HasSubstr("HttpBadRequest: That is no FindFlowersRequest"));
    for (const char* const name : {"", "../builtin.zip", "..", "nothing.bundle"})
        EXPECT_EQ(Server.Answer({.Url = Factory.ServerRootUrl + "/bundles/" + name}).Status, 404) << name;

    RequestFactory stranger{Calls, Time, "another secret"};
    stranger.ServerRootUrl = Factory.ServerRootUrl;
    EXPECT_EQ(Ask(stranger.Call<FindFlowersRequest>()), "HttpForbidden: Signed with another secret");
}

TEST_F(ServicesTest, RenewsSessions) {
    Server.On<WaterRequest>([](const WaterRequest&, ServerUser*) {});
    Factory.StartSession("42", "secret", "", "salt", "00:00");
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "{}");
    const Text first = Server.State.Users["42"].SessionToken;
    Time.SetUtcNow(Time.UtcNow() + std::chrono::minutes(50));
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "{}");
    EXPECT_EQ(Server.State.Users["42"].SessionToken, first);
    Time.SetUtcNow(Time.UtcNow() + std::chrono::minutes(6));
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "{}");
    EXPECT_NE(Server.State.Users["42"].SessionToken, first);

    Factory.StartSession("42", "another secret", "", "salt", "00:00");
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "SessionTokenInvalid: No such session");
}

// A game and the server that it starts.
class LocalServerTest : public testing::Test {
  protected:
    LocalServerTest() { Factory.ServerRootUrl = Server.Query("client.ServerUrl", ""); }
    void Step() {
        Web.Wait();
        Async.Step();
    }

    Clock Time;
    TestFolder Folder;
    LocalServer Server{"test-secret", Folder / "server.json"};
    RoutineRunner Async;
    WebClient Web;
    CallHelper Calls{Async, Web};
    RequestFactory Factory{Calls, Time, "test-secret"};
};

TEST_F(LocalServerTest, KnowsTheGamesSecret) {
    std::string answer;
    Factory.Call(HealthcheckRequest{.clientType = ClientType::Editor})
        .WithSuccessHandler(
            [&](const HealthcheckResponse& health) { answer = health.yourClientType + health.clientSupport; })
        .Execute();
    Step();
    Step();
    EXPECT_EQ(answer, "EditorOk");
}

TEST_F(LocalServerTest, BringsBundlesToWhoeverWatches) {
    ManualConfigProvider config;
    config.Config = {{"client.AssetBundleUrl", Server.Query("client.AssetBundleUrl", "")},
                     {"client.AssetBundleManifest", "manifest"},
                     {"client.AssetBundleFileExtension", ".bundle"}};
    HostObjectResourcePool builtIn;
    for (const int downloads : {2, 1}) {  // the second start knows the bundle, and asks only for the manifest
        ResourceFacade facade(config, builtIn, Async, Calls, Time, Folder / "cache");
        CallStatusProgressProvider progress;
        const auto watch = [&](const std::shared_ptr<const CallStatus>& download) {
            progress.CallStatusList.push_back(download);
        };
        facade.Bundles.OnDownload.Add(&watch);
        facade.Init();
        EXPECT_EQ(progress.Progress(), 0);
        while (facade.IsInitializing())
            Step();
        facade.Load(AssetPaths::Localization);
        while (facade.IsLoading())
            Step();
        EXPECT_EQ(facade.CountErrors(), 0);
        EXPECT_TRUE(facade.Get<TextAsset>(AssetPaths::Localization));
        EXPECT_EQ(progress.CallStatusList.size(), std::size_t(downloads));
        EXPECT_EQ(progress.Progress(), 1);
    }
}

TEST_F(LocalServerTest, KeepsItsPortToItself) {
    const std::string port = Factory.ServerRootUrl.substr(Factory.ServerRootUrl.rfind(':') + 1);
    ChildProcess another(ProgramFolder() + "bingo-server",
                         {"--port", port, "--state", Folder / "another.json"},
                         {"BINGO_CHECKSUM_SECRET=test-secret"});
    EXPECT_THROW(another.ReadLine(10), std::runtime_error);
}

TEST(LocalServer, HasNoAddressWhenItFailsToStart) {
    LogTest log;
    const TestFolder folder;
    const LocalServer server("", folder / "server.json");
    EXPECT_FALSE(server.TryQuery("client.AssetBundleUrl"));
    EXPECT_FALSE(server.TryQuery("client.ServerUrl"));
    EXPECT_EQ(log.Texts.size(), 1u);
}

TEST(ServicesState, IsThereAfterARestart) {
    const TestFolder folder;
    const std::filesystem::path file = folder / "server.json";
    const Clock time;
    {
        Services services("secret", time, file);
        services.State.Users["42"].SecretSalt = "salt";
        services.Answer({.Url = "http://127.0.0.1/bundles/manifest.bundle"});
    }
    EXPECT_EQ(Services("secret", time, file).State.Users["42"].SecretSalt, "salt");
}

TEST(ChecksumSecret, IsMadeOnceUnlessItIsConfigured) {
    ManualConfigProvider config;
    CredentialStore credentials;
    const std::string made = GetChecksumSecret(config, credentials);
    EXPECT_EQ(made.size(), 32u);
    EXPECT_EQ(GetChecksumSecret(config, credentials), made);
    config.Config["client.ChecksumSecret"] = "shared";
    EXPECT_EQ(GetChecksumSecret(config, credentials), "shared");
}

}  // namespace bingo
