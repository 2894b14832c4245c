#include "server/Services.h"

#include <gmock/gmock.h>

#include "app/assets/AssetPaths.h"
#include "app/assets/ProgressProviders.h"
#include "app/assets/ResourceFacade.h"
#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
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
    std::optional<Date> sownAfter;
};
struct WaterRequest {
    using Route = Post<"/water", NoResponse>;
};
FIELDS(PlantResponse, result)
FIELDS(PlantFlowersRequest, garden, beds, atNight)
FIELDS(FindFlowersRequest, kinds, limit, sownAfter)
FIELDS(WaterRequest)

class ServicesTest : public testing::Test {
  protected:
    ServicesTest() { Factory.ServerRootUrl = "http://127.0.0.1:8080"; }

    template <class Response>
    std::string Ask(ServiceRequest<Response> request) {
        std::string result;
        request.WithSuccessHandler([&](const Response& response) { result = ToJson(response); })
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
    const ServerAccount Account = Server.Users.Create();
    const std::string Id = ToText(Account.Id);
    RoutineRunner Async;
    CallHelper Calls{Async, Server};
    RequestFactory Factory{Calls, Time, "test-secret"};
};

TEST_F(ServicesTest, ReadsPathQueryAndBody) {
    Server.On<PlantFlowersRequest>([](const PlantFlowersRequest& request, const Caller& user) {
        return PlantResponse{ToText(user.Id) + " " + request.garden + " " + ToJson(request.beds) +
                             ToJson(request.atNight)};
    });
    Server.On<FindFlowersRequest>([](const FindFlowersRequest& request, const Caller&) {
        return PlantResponse{request.kinds.at(1) + std::to_string(request.limit)};
    });
    EXPECT_EQ(Ask(Factory.Call(FindFlowersRequest{.kinds = {"rose", "a,b&c"}, .limit = 3})),
              R"({"result":"a,b&c3"})");

    Factory.StartSession(Id, Account.Secret, "", Account.Salt, "00:00");
    EXPECT_EQ(Ask(Factory.Call(PlantFlowersRequest{.garden = "x/y", .beds = {1, 2}})
                      .WithQueryString("atNight=True")),
              R"({"result":")" + Id + R"( x\/y [1,2]true"})");
}

TEST_F(ServicesTest, ExplainsRefusals) {
    Server.On<WaterRequest>([](const WaterRequest&, const Caller&) {});
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "SessionTokenRequired: Log in first");
    EXPECT_THAT(Ask(Factory.Call<PlantFlowersRequest>()), HasSubstr("takes PlantFlowersRequest"));
    EXPECT_EQ(Ask(Factory.Call<FindFlowersRequest>()),
              "HttpServerNotImplemented: Nothing responds here. GET /flowers takes "
              "FindFlowersRequest {kinds: [text], limit: number, sownAfter: date} and gives PlantResponse "
              "{result: text}");
    Server.On<FindFlowersRequest>([](const FindFlowersRequest&, const Caller&) { return PlantResponse(); });
    EXPECT_EQ(Ask(Factory.Call<FindFlowersRequest>().WithQueryString("limit=many")),
              "HttpBadRequest: limit has a wrong value");
    EXPECT_THAT(Ask(Factory.Call<FindFlowersRequest>().WithPostBody("{")),
                HasSubstr("HttpBadRequest: That is no FindFlowersRequest"));
    for (const char* const name : {"", "../builtin.zip", "..", "nothing.bundle"})
        EXPECT_EQ(Server.Respond({.Url = Factory.ServerRootUrl + "/bundles/" + name}).Status, 404) << name;

    RequestFactory stranger{Calls, Time, "another secret"};
    stranger.ServerRootUrl = Factory.ServerRootUrl;
    EXPECT_EQ(Ask(stranger.Call<FindFlowersRequest>()), "HttpForbidden: Signed with another secret");
}

// A session lasts an hour. In its last five minutes, the game's next request renews it.
TEST_F(ServicesTest, RenewsSessions) {
    std::string token;
    Server.On<WaterRequest>([&](const WaterRequest&, const Caller& user) { token = user.SessionToken; });
    Factory.StartSession(Id, Account.Secret, "", Account.Salt, "00:00");
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "{}");
    const std::string first = token;
    Time.SetUtcNow(Time.UtcNow() + std::chrono::minutes(50));
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "{}");
    EXPECT_EQ(token, first);
    Time.SetUtcNow(Time.UtcNow() + std::chrono::minutes(6));
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "{}");
    EXPECT_NE(token, first);

    Time.SetUtcNow(Time.UtcNow() + std::chrono::minutes(6));
    Factory.StartSession(Id, Account.Secret, first, Account.Salt, "01:00");
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "SessionTokenExpired: The session has ended");
    Factory.StartSession(Id, "another secret", "", Account.Salt, "00:00");
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "SessionTokenInvalid: No such session");
}

TEST_F(ServicesTest, ShortensSessionsStartedByAFastClock) {
    Server.On<WaterRequest>([](const WaterRequest&, const Caller&) {});
    const Date now = Time.UtcNow();
    Time.SetUtcNow(now + std::chrono::days(400));
    const std::string token = Server.Users.StartSession(Account.Id);
    Time.SetUtcNow(now);
    Server.Users.StartSession(Account.Id);
    Factory.StartSession(Id, Account.Secret, token, Account.Salt, "03:00");
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "{}");
    Time.SetUtcNow(now + std::chrono::minutes(61));
    EXPECT_EQ(Ask(Factory.Call<WaterRequest>()), "SessionTokenExpired: The session has ended");
}

// After a lost response, the game sends the request again under the same name.
TEST_F(ServicesTest, ARepeatedRequestTakesEffectOnce) {
    Server.On<PlantFlowersRequest>([&](const PlantFlowersRequest&, const Caller& user) {
        Server.Items.Change(user.Id, {{BnItemDefId::TREATS, 1}});
        return PlantResponse{ToText(Server.Items.Get(user.Id, BnItemDefId::TREATS).quantity)};
    });
    const std::string url = Factory.ServerRootUrl + "/gardens/x/plant";
    const HeaderMap headers{{Headers::XSessionToken, Server.Users.StartSession(Account.Id)},
                            {Headers::XChecksum, Factory.Signer.CalculateSignature(url, Id)}};
    for (const auto& [name, treats] : {std::pair("rose", 1), {"lily", 2}, {"rose", 1}}) {
        WebRequest request{.Url = url, .Method = "POST", .Headers = headers};
        request.Headers[Headers::XCallName] = name;
        EXPECT_EQ(Server.Respond(request).Body, ToJson(PlantResponse{ToText(treats)}));
    }
    EXPECT_EQ(Server.Items.Get(Account.Id, BnItemDefId::TREATS).quantity, 2);
}

// A call is kept for 30 days, and longer if it is among the latest 1000.
TEST_F(ServicesTest, KeepsLatestCallsDespiteClockJumps) {
    const Date now = Time.UtcNow();
    const auto keep = [&](int count, std::chrono::days later) {
        for (int i = 0; i < count; ++i)
            Server.Calls.Keep(Account.Id, MakeSecret(), now + later, std::nullopt);
    };
    Server.Calls.Keep(Account.Id, "a match", now, "won");
    keep(2, std::chrono::days(400));
    EXPECT_EQ(Server.Calls.FindResponse(Account.Id, "a match"), "won");
    keep(1000, std::chrono::days(29));
    EXPECT_TRUE(Server.Calls.FindResponse(Account.Id, "a match"));
    keep(1, std::chrono::days(31));
    EXPECT_FALSE(Server.Calls.FindResponse(Account.Id, "a match"));
}

TEST_F(ServicesTest, OldResponsesLeaveNoGapsInTheFile) {
    std::string response;
    while (response.size() < 3000)
        response += MakeSecret();  // can't be compressed
    for (int i = 0; i < 500; ++i)
        Server.Calls.Keep(Account.Id, MakeSecret(), Time.UtcNow(), response);
    EXPECT_LT(Server.Db.One<int>("PRAGMA page_count").value(), 250);
}

TEST_F(ServicesTest, RollsBackFailedRequests) {
    Server.On<PlantFlowersRequest>(
        [&](const PlantFlowersRequest& request, const Caller& user) -> PlantResponse {
            Server.Items.SetQuantity(user.Id, BnItemDefId::TREATS, 5);
            if (request.atNight)
                throw Refusal(ApplicationCode::HttpForbidden, "Too dark");
            throw std::logic_error("No spade");
        });
    Factory.StartSession(Id, Account.Secret, "", Account.Salt, "00:00");
    EXPECT_EQ(Ask(Factory.Call(PlantFlowersRequest{.garden = "x", .atNight = true})),
              "HttpForbidden: Too dark");
    EXPECT_EQ(Ask(Factory.Call(PlantFlowersRequest{.garden = "x"})), "HttpServerInternalError: No spade");
    EXPECT_TRUE(Server.Items.GetAll(Account.Id).empty());
}

// A game and the server that it starts.
class LocalServerTest : public testing::Test {
  protected:
    LocalServerTest() {
        Server.Start("test-secret", {});
        Factory.ServerRootUrl = Server.Query("client.ServerUrl", "");
    }
    void Step() {
        Web.Wait();
        Async.Step();
    }

    Clock Time;
    ThrowAwayFolder Folder;
    RoutineRunner Async;
    WebClient Web;
    LocalServer Server{Web, Time};
    CallHelper Calls{Async, Server};
    RequestFactory Factory{Calls, Time, "test-secret"};
};

TEST_F(LocalServerTest, KnowsTheGamesSecret) {
    std::string response;
    Factory.Call(HealthcheckRequest{.clientType = ClientType::Editor, .clientVersion = "1"})
        .WithSuccessHandler([&](const HealthcheckResponse& health) {
            response = health.yourClientType + health.clientSupport;
        })
        .Execute();
    // The first step sends the request, the second delivers the response.
    Step();
    Step();
    EXPECT_EQ(response, "EditorOk");
}

TEST_F(LocalServerTest, FollowsTheGamesClock) {
    for (const int days : {0, 400, -3000}) {
        Time.SetUtcNow(Time.UtcNow() + std::chrono::days(days));
        Date serverTime;
        Factory.Call<HealthcheckRequest>()
            .WithSuccessHandler([&](const HealthcheckResponse& health) { serverTime = health.serverTime; })
            .Execute();
        Step();
        Step();
        EXPECT_EQ(serverTime, Time.UtcNow()) << days;
    }
}

TEST_F(LocalServerTest, ReportsWhyItDidntStart) {
    LogTest log;
    WriteFile(Folder / "server.db", "Dear diary");
    Server.Start("test-secret", {.File = Folder / "server.db"});
    EXPECT_FALSE(Server.TryQuery("client.AssetBundleUrl"));
    EXPECT_FALSE(Server.TryQuery("client.ServerUrl"));
    EXPECT_EQ(Server.Query(LocalServer::FailureKey, ""),
              (Folder / "server.db").string() + " can't be used: it is damaged");
    EXPECT_EQ(log.Texts.size(), 1u);
}

TEST_F(LocalServerTest, DownloadsBundlesAndReportsProgress) {
    ManualConfigProvider config;
    config.Config = {{"client.AssetBundleUrl", Server.Query("client.AssetBundleUrl", "")},
                     {"client.AssetBundleManifest", "manifest"},
                     {"client.AssetBundleFileExtension", ".bundle"}};
    HostObjectResourcePool builtIn;
    for (const int downloads : {2, 1}) {  // the second start has the bundle, and downloads only the manifest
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

TEST_F(LocalServerTest, RefusesASecondServerOnItsPort) {
    const std::string port = Factory.ServerRootUrl.substr(Factory.ServerRootUrl.rfind(':') + 1);
    ChildProcess another(ProgramFolder() + "bingo-server", {"--port", port, "--file", ""},
                         {"BINGO_CHECKSUM_SECRET=test-secret"});
    EXPECT_THROW(another.ReadLine(10), std::runtime_error);
}

TEST(ChecksumSecret, IsCreatedOnceUnlessConfigured) {
    ManualConfigProvider config;
    CredentialStore credentials;
    const std::string made = GetChecksumSecret(config, credentials);
    EXPECT_EQ(made.size(), 32u);
    EXPECT_EQ(GetChecksumSecret(config, credentials), made);
    credentials.Set("checksum.secret", "");
    EXPECT_EQ(GetChecksumSecret(config, credentials).size(), 32u);
    config.Config["client.ChecksumSecret"] = "shared";
    EXPECT_EQ(GetChecksumSecret(config, credentials), "shared");
}

}  // namespace bingo
