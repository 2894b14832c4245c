#include "online/request/RequestFactory.h"

#include "app/BingoService.h"
#include "app/CallEvents.h"
#include "app/EventBus.h"
#include "app/settings/BingoPreferences.h"
#include "foundation/LogTest.h"
#include "online/records/BnStart.h"
#include "online/request/RequestTest.h"

namespace bingo {

struct RescueResponse {
    int fed = 0;
    Text note;
};
struct RescueAnimalRequest {
    using Route = Post<"/animals/{animal}/rescue", RescueResponse>;
    Text animal;
    int treats = 0;
};
struct FindAnimalsRequest {
    using Route = Get<"/animals/{garden}", RescueResponse>;
    Text garden;
    List<Text> kinds;
    std::optional<int> limit;
    Text mood;
};
struct LeaveRequest {
    using Route = Post<"/leave", NoResponse>;
};
struct GetPictureRequest {
    using Route = Get<"{url}", std::string, Access::Open>;
};
FIELDS(RescueResponse, fed, note)
FIELDS(RescueAnimalRequest, animal, treats)
FIELDS(FindAnimalsRequest, garden, kinds, limit, mood)
FIELDS(LeaveRequest)
FIELDS(GetPictureRequest)

class RequestFactoryTest : public RequestTest {
  protected:
    template <class Response>
    ServiceRequest<Response> Noted(ServiceRequest<Response> request) {
        return request.WithSuccessHandler([this](const Response&) { Results.push_back("success"); })
            .WithFailureHandler([this](const RequestInfo& failure) {
                Results.push_back(AsApplicationCodeString(failure.Code) + ": " + failure.Description);
                return false;
            });
    }
    std::vector<std::string> Results;
};

TEST_F(RequestFactoryTest, TurnsARecordIntoARequest) {
    Factory.Call(RescueAnimalRequest{.animal = "../frog?", .treats = 3}).Execute();
    EXPECT_EQ(Sent().Method, "POST");
    EXPECT_EQ(Sent().Url, "https://services.example/animals/..%2Ffrog%3F/rescue");
    EXPECT_EQ(Sent().Body, R"({"animal":"..\/frog?","treats":3})");
    Respond("{}");

    Factory.Call(FindAnimalsRequest{.garden = "night", .kinds = {"frog", "a&b"}}).Execute();
    EXPECT_EQ(Sent().Method, "GET");
    EXPECT_EQ(Sent().Url, "https://services.example/animals/night?kinds=frog,a%26b&limit=&mood=");
    EXPECT_EQ(Sent().Body, "");
    Respond("{}");

    Factory.Call<GetPictureRequest>()
        .WithUriToken("{url}", "https://pictures.example/frog.png?size=64")
        .Execute();
    EXPECT_EQ(Sent().Url, "https://pictures.example/frog.png?size=64");
}

TEST_F(RequestFactoryTest, EscapesPathTokens) {
    const std::pair<const char*, const char*> cases[]{
        {"frog", "frog"}, {"", ""}, {"..", "%2E%2E"}, {"a/b#c", "a%2Fb%23c"}, {"{animal}", "%7Banimal%7D"}};
    for (const auto& [value, sent] : cases) {
        Factory.Call(RescueAnimalRequest{.animal = "replaced"}).WithUriToken("{animal}", value).Execute();
        EXPECT_EQ(Sent().Url, "https://services.example/animals/" + std::string(sent) + "/rescue");
        Respond("{}");
    }
    Factory.Call<FindAnimalsRequest>().WithQueryString("a=b c").Execute();
    EXPECT_EQ(Sent().Url, "https://services.example/animals/?a=b c");
}

TEST_F(RequestFactoryTest, SharesNoSessionWithOtherHosts) {
    Factory.StartSession("42", "secret", "ours", "salt", "01:00");
    const auto session = Factory.Authenticator;
    for (const char* const url : {"https://pictures.example/frog.png", "/logout"}) {
        Factory.Call<GetPictureRequest>().WithUriToken("{url}", url).Execute();
        EXPECT_EQ(Sent().Url, url);
        EXPECT_EQ(Sent().Headers, HeaderMap());
        Respond("picture", 200, {{"X-Session-Token", "theirs"}, {"X-Session-Expiry", "01:00"}});
        EXPECT_EQ(Factory.Authenticator, session);
    }
}

TEST_F(RequestFactoryTest, ContinuesAfterUnsendableRequests) {
    struct BrokenAuthenticator : IAuthenticator {
        void Authenticate(HeaderMap&, Date) const override { throw std::runtime_error("broken"); }
    };
    LogTest log;
    Factory.Authenticator = std::make_shared<BrokenAuthenticator>();
    Noted(Factory.Call<LeaveRequest>()).Execute();

    Factory.Authenticator = std::make_shared<AuthenticatorNone>();
    Noted(Factory.Call<LeaveRequest>()).Execute();
    Noted(Factory.Call<LeaveRequest>()).WithHeader("x-checksum", "mine").Execute();
    Noted(Factory.Call<LeaveRequest>()).Execute();
    Respond("");
    Respond("");
    EXPECT_EQ(Results,
              (std::vector<std::string>{"HttpClientError: ", "success", "HttpClientError: ", "success"}));
    EXPECT_EQ(log.Texts.at(1),
              "ServiceRequest<LeaveRequest, NoResponse> must leave x-checksum to the factory");
}

TEST_F(RequestFactoryTest, ReportsHowARequestEnded) {
    RequestInfo info;
    auto request = Factory.Call<LeaveRequest>()
                       .WithSuccessHandler([&](const NoResponse&, const RequestInfo& end) { info = end; })
                       .WithFailureHandler([&](const RequestInfo& end) { return info = end, true; });
    request.Execute();
    Respond("", 201, {{"Last-Modified", "today"}});
    EXPECT_EQ(info.Code, ApplicationCode::HttpCreated);
    EXPECT_EQ(info.ResponseHeaders.at("last-modified"), "today");

    Time.SetUtcNow(Time.UtcNow() + std::chrono::seconds(3));
    request.Execute();
    Respond(R"({"ErrorCode":10011})", 200, {{"X-Http-Error-Status", "400"}});
    EXPECT_EQ(info.Code, ApplicationCode::AccountsInvalidAccountSecret);
    EXPECT_EQ(info.HttpStatusCode, 400);
    EXPECT_EQ(request.Elapsed(), std::chrono::seconds(3));

    request.Execute();
    Respond("", 500);
    EXPECT_EQ(info.Code, ApplicationCode::HttpServerInternalError) << "although it needs no response";
    request.Execute();
    Unplug();
    EXPECT_EQ(info.ServerResponse, "Couldn't connect to server");
}

TEST_F(RequestFactoryTest, ReportsANewServerVersion) {
    int changes = 0;
    const auto count = [&] { ++changes; };
    Factory.OnServerVersionChange.Add(&count);
    EXPECT_TRUE(Factory.SetServerVersion("7"));
    EXPECT_FALSE(Factory.SetServerVersion("8"));
    EXPECT_TRUE(Factory.SetServerVersion("7"));
    EXPECT_EQ(changes, 1);
}

TEST_F(RequestFactoryTest, SendsOneRequestAtATime) {
    LogTest log;
    auto rescue = Factory.Call(RescueAnimalRequest{.animal = "frog"});
    Noted(rescue).Execute();
    Factory.Call<LeaveRequest>()
        .WithSuccessHandler([](const NoResponse&) { throw std::runtime_error("broken handler"); })
        .WithSuccessHandler([&](const NoResponse&) { Noted(rescue).Execute(); })
        .Execute();
    Noted(Factory.Call<LeaveRequest>()).Execute();

    Sent();
    EXPECT_EQ(Web.Exchanges.size(), 1u);
    Unplug();
    for (const int id : {0, 1, 2, 3})
        EXPECT_EQ(Factory.HasRunningRequest(id), id == 1 || id == 2) << id;
    Respond("");
    EXPECT_EQ(log.Texts, std::vector<std::string>{"broken handler"});
    Respond("");
    Respond(R"({"fed":1})");
    EXPECT_EQ(Results, (std::vector<std::string>{"HttpClientError: ", "success", "success"}));
}

TEST_F(RequestFactoryTest, DistinguishesSuccessFromFailure) {
    LogTest log;
    struct Case {
        const char* What;
        int Status;
        HeaderMap Headers;
        const char* Body;
        const char* Result;
    };
    const HeaderMap refused{{"X-HTTP-ERROR-STATUS", "503"},
                            {"X-Http-Error-Description", "We water the garden"}};
    const Case cases[]{
        {"a response", 200, {}, R"({"fed":1})", "success"},
        {"no refusal", 200, {{"X-Http-Error-Status", "0"}}, "{}", "success"},
        {"a page that isn't there", 404, {}, "{}", "HttpNotFound: {}"},
        {"a refusal under a good status", 200, refused, "text",
         "HttpServerServiceUnavailable: We water the garden"},
        {"a code of the services",
         400,
         {},
         R"({"Status":400,"ErrorCode":10011,"Description":"No"})",
         "AccountsInvalidAccountSecret: No"},
        {"a refusal without a code", 401, refused, R"({"Description":"No"})",
         "HttpServerServiceUnavailable: No"},
        {"a refusal that can't be read", 500, {}, "{oops", "HttpServerInternalError: "},
        {"no number", 200, {{"X-Http-Error-Status", "503 Busy"}}, "{}", "HttpClientError: {}"},
        {"no number, but a status", 502, {{"X-Http-Error-Status", "Busy"}}, "", "HttpServerBadGateway: "},
        {"nothing", 200, {}, "", "HttpServerInternalError: "},
        {"not modified", 304, {}, "", "304: "},
        {"null", 200, {}, "null", "HttpClientError: "},
        {"packed", 200, {{"Content-Encoding", "gzip"}}, "{}", "HttpClientError: "},
        {"no record", 200, {}, R"({"fed":"lots"})", "HttpClientError: "},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.What);
        Noted(Factory.Call(RescueAnimalRequest{})).Execute();
        Respond(each.Body, each.Status, each.Headers);
        EXPECT_EQ(Results.back(), each.Result);
    }
}

TEST_F(RequestFactoryTest, CallsFailureHandlersUntilOneHandlesIt) {
    std::string asked;
    const auto handler = [&](char name, bool isHandled) {
        return [&asked, name, isHandled](const RequestInfo&) {
            asked += name;
            return isHandled;
        };
    };
    Factory.GlobalFailureHandlers.push_back(handler('g', true));
    auto request = Factory.Call<LeaveRequest>().WithFailureHandler(handler('a', false));
    request.Execute();
    Unplug();
    EXPECT_EQ(asked, "ag");
    request.WithFailureHandler(handler('b', true)).Execute();
    Unplug();
    EXPECT_EQ(asked, "agab");
}

TEST_F(RequestFactoryTest, SignsTheUrlForTheUser) {
    Factory.ServerRootUrl = "http://127.0.0.1:8080";
    Factory.ClientType = "Editor";
    Factory.Call<BnStartRequest>().Execute();
    const std::string name = Sent().Headers.at("X-Call-Name");
    EXPECT_EQ(name.size(), 32U);
    EXPECT_EQ(Sent().Headers, (HeaderMap{{"Content-Type", "application/json"},
                                         {"X-Call-Name", name},
                                         {"X-Checksum", "581F578933353CEE"},
                                         {"X-Client-Type", "Editor"},
                                         {"X-Http-Errors-Mute", "true"}}));
    Respond("");

    Factory.Authenticator = std::make_shared<AuthenticatorExternal>("Facebook", "42", "token");
    Factory.Call<BnStartRequest>().Execute();
    EXPECT_EQ(Sent().Headers.at("X-Checksum"), "8C4588ED604D4FA0");
    EXPECT_EQ(Sent().Headers.at("X-Auth-Token"), "token");
}

TEST_F(RequestFactoryTest, RenewsASessionBeforeItEnds) {
    const auto call = [&] {
        Factory.Call<LeaveRequest>().Execute();
        HeaderMap headers = Sent().Headers;
        std::erase_if(headers, [](auto& header) { return !header.first.starts_with("X-Session"); });
        return headers;
    };
    const HeaderMap renewal{{"X-Session-Renew-Uid", "42"},
                            {"X-Session-Renew-Token", "gVK8WC9YyFT1gMsQHTGCgT3sSv4="}};

    Factory.StartSession("42", "secret", "first", "salt", "00:06");
    EXPECT_EQ(call(), (HeaderMap{{"X-Session-Token", "first"}}));
    Respond("");
    Time.SetUtcNow(Time.UtcNow() + std::chrono::minutes(2));
    EXPECT_EQ(call(), renewal);

    LogTest log;
    Respond("", 200, {{"X-Session-Token", "second"}, {"X-Session-Expiry", "soon"}});
    EXPECT_EQ(call(), renewal);
    Respond("", 500, {{"X-Session-Token", "second"}, {"X-Session-Expiry", "1.00:00:00"}});
    Factory.Call(RescueAnimalRequest()).Execute();
    Respond("", 200,
            {{"X-Session-Token", "second"}, {"X-Session-Expiry", "1.00:00:00"}});  // fails without a body
    EXPECT_EQ(call(), renewal);
    Respond("", 200,
            {{"X-Session-Token", "second"}, {"X-Session-Expiry", "1.00:00:00"}, {"X-Session-Salt", "salt"}});
    Time.SetUtcNow(Time.UtcNow() + std::chrono::hours(23));
    EXPECT_EQ(call(), (HeaderMap{{"X-Session-Token", "second"}}));
    Respond("");
    Time.SetUtcNow(Time.UtcNow() + std::chrono::hours(1));
    EXPECT_EQ(call(), renewal);
}

// Services that support call names, as the factory knows from the first response.
class NamedCallsTest : public RequestFactoryTest {
  protected:
    NamedCallsTest() {
        Factory.StartSession("42", "secret", "session", "salt", "01:00:00");
        Factory.Call<FindAnimalsRequest>().Execute();
        RespondByName("{}");
    }
    std::string Name() { return Sent().Headers.at("X-Call-Name"); }
    void RespondByName(std::string body, int status = 200) {
        Respond(std::move(body), status, {{"X-Call-Name", Name()}});
    }
    void Lose() {  // the first attempt and the retry
        const std::string name = Name();
        Unplug();
        EXPECT_EQ(Name(), name);
        Unplug();
    }
    void TimeOut() {
        Sent();
        for (int step = 0; step <= 30 * Clock::StepsPerSecond; ++step)
            Async.Step();
        Skip();
    }
    void Pass(int seconds) {
        for (int step = 0; step < seconds * Clock::StepsPerSecond; ++step)
            Time.AdvanceStep();
    }
    std::string Path() { return Sent().Url.substr(Factory.ServerRootUrl.size()); }
};

struct BringHomeRequest {
    using Route = Post<"/harvest/{garden}", RescueResponse, Access::Session, IfLost::IsRetried>;
    Text garden;
    int apples = 0;
};
struct WatchOverRequest {
    using Route = Post<"/watch", NoResponse, Access::Session, IfLost::IsRetried>;
};
struct BuySeedsRequest {
    using Route = Post<"/seeds", RescueResponse, Access::Session, IfLost::IsRefunded>;
};
FIELDS(BringHomeRequest, garden, apples)
FIELDS(WatchOverRequest)
FIELDS(BuySeedsRequest)

TEST_F(NamedCallsTest, RetriesOnceUnderTheSameName) {
    Noted(Factory.Call<LeaveRequest>()).Execute();
    EXPECT_FALSE(Sent().NeedsNewConnection);
    const std::string name = Name();
    Unplug();
    EXPECT_EQ(Name(), name);
    Respond("", 502);
    EXPECT_EQ(Results, std::vector<std::string>{"HttpServerBadGateway: "});

    Noted(Factory.Call<LeaveRequest>()).Execute();
    EXPECT_NE(Name(), name);
    Respond("", 503);
    RespondByName("");
    EXPECT_EQ(Results.back(), "success");
}

struct ForgetRequest {
    using Route = Post<"/forget", NoResponse, Access::Open>;
};
FIELDS(ForgetRequest)

TEST_F(NamedCallsTest, AGatewaysResponseIsNoSuccess) {
    const LogTest log;
    Noted(Factory.Call<FindAnimalsRequest>()).Execute();
    Respond(R"({"message":"Back soon"})");
    Noted(Factory.Call<ForgetRequest>()).Execute();
    Respond("<html>Log in to the hotel</html>");
    Noted(Factory.Call<ForgetRequest>()).Execute();
    Respond("");  // the services may leave out the name on open routes
    EXPECT_EQ(Results, (std::vector<std::string>{"HttpClientError: ", "HttpClientError: ", "success"}));
}

// Otherwise they would count twice: now, and when they are sent again or refunded.
TEST_F(NamedCallsTest, KeptCallsSucceedOnlyByName) {
    const LogTest log;
    const auto gatewayText = R"({"message":"Back soon"})";
    Noted(Factory.Call<BringHomeRequest>()).Execute();
    Respond(gatewayText);
    Noted(Factory.Call<BuySeedsRequest>()).Execute();
    EXPECT_EQ(Path(), "/harvest/");
    Respond(gatewayText);
    EXPECT_EQ(Path(), "/seeds");
    Respond(gatewayText);
    EXPECT_EQ(Results, std::vector<std::string>(2, "HttpClientError: "));
    EXPECT_EQ(log.Texts.size(), 2) << "the retry has nothing new to log";
}

TEST_F(NamedCallsTest, TwoTimeOutsInARowFailAllQueuedCalls) {
    for (int i = 0; i < 6; ++i)
        Noted(Factory.Call<LeaveRequest>()).Execute();
    TimeOut();
    RespondByName("");
    EXPECT_EQ(Results, (std::vector<std::string>{"HttpClientError: ", "success"}));
    Results.clear();
    TimeOut();
    EXPECT_EQ(Results.size(), 1U);
    TimeOut();
    EXPECT_EQ(Results, std::vector<std::string>(4, "HttpClientError: "));
    Noted(Factory.Call<LeaveRequest>()).Execute();
    RespondByName("");
    EXPECT_EQ(Results.back(), "success");
}

TEST_F(NamedCallsTest, RetriesKeptCallsBeforeTheNextCall) {
    bool willBeRetried = false;
    Factory.Call(BringHomeRequest{"night/1", 5})
        .WithFailureHandler([&](const RequestInfo& failure) { return willBeRetried = failure.WillBeRetried; })
        .Execute();
    const WebRequest first = Sent();
    Lose();
    EXPECT_TRUE(willBeRetried);

    // The call isn't retried for another user, or for the same id at other services.
    for (const auto& [id, service] : {std::pair{"43", ""}, {"42", "https://other.example"}}) {
        Factory.StartSession(id, "secret", "session", "salt", "01:00:00");
        Factory.ServiceName = service;
        Noted(Factory.Call<LeaveRequest>()).Execute();
        EXPECT_EQ(Path(), "/leave");
        RespondByName("");
    }

    Factory.ServiceName = "";
    Factory.StartSession("42", "secret", "session", "salt", "01:00:00");
    Noted(Factory.Call<LeaveRequest>()).Execute();
    EXPECT_EQ(Sent().Url, first.Url);
    EXPECT_EQ(Sent().Body, first.Body);
    EXPECT_EQ(Name(), first.Headers.at("X-Call-Name"));
    RespondByName("{}");
    RespondByName("");
    EXPECT_FALSE(Factory.HasOverdueCalls());
}

TEST_F(NamedCallsTest, ContinuesAfterAListenerThrows) {
    const LogTest log;
    Registered<EventBus> bus{BingoService::EventBus};
    const auto onFailed = [](const OnRequestFailed&) { throw std::runtime_error("broken"); };
    const auto onOverdue = [](const OnOverdueResponse&) { throw std::runtime_error("broken"); };
    bus->AddListener<OnRequestFailed>(&onFailed);
    bus->AddListener<OnOverdueResponse>(&onOverdue);

    Noted(Factory.Call<WatchOverRequest>()).Execute();
    Lose();
    Noted(Factory.Call<LeaveRequest>()).Execute();
    for (const char* const next : {"/watch", "/leave"}) {
        EXPECT_EQ(Path(), next);
        RespondByName("");
    }
    EXPECT_EQ(Results, (std::vector<std::string>{"HttpClientError: ", "success"}));
}

TEST_F(NamedCallsTest, OverdueCallsBlockForOneDay) {
    Factory.Call<WatchOverRequest>().Execute();
    Lose();
    const auto isBlocking = [&] { return !Factory.FindBlocking("/watch").empty(); };
    const std::function<void()> failures[] = {[&] { Lose(); }, [&] { RespondByName("", 500); },
                                              [&] { Respond("<html>Hello!</html>"); }};
    for (const auto& fail : failures) {
        Noted(Factory.Call<LeaveRequest>()).Execute();
        EXPECT_EQ(Path(), "/watch");
        fail();
        EXPECT_EQ(Path(), "/leave");
        RespondByName("");
        EXPECT_EQ(Results.back(), "success");
        EXPECT_TRUE(isBlocking());
    }
    Time.SetUtcNow(Time.UtcNow() + std::chrono::days(1));
    EXPECT_FALSE(isBlocking());
}

TEST_F(NamedCallsTest, RetriesTakeATenthOfTheTime) {
    Factory.Call<WatchOverRequest>().Execute();
    Lose();
    Noted(Factory.Call<LeaveRequest>()).Execute();
    EXPECT_EQ(Path(), "/watch");
    Pass(30);
    TimeOut();
    for (const char* const first : {"/leave", "/leave", "/watch"}) {
        EXPECT_EQ(Path(), first);
        RespondByName("");
        EXPECT_EQ(Results.back(), "success");
        Pass(151);
        Noted(Factory.Call<LeaveRequest>()).Execute();
    }
}

TEST_F(NamedCallsTest, RetriesAtOnceWhenTheLineIsBack) {
    Factory.Call<WatchOverRequest>().Execute();
    TimeOut();
    const auto leave = [&] { Noted(Factory.Call<LeaveRequest>()).Execute(); };
    leave();
    EXPECT_EQ(Path(), "/watch");
    Pass(30);
    TimeOut();
    RespondByName("");
    leave();
    EXPECT_EQ(Path(), "/leave") << "only the overdue call times out";
    TimeOut();
    leave();
    EXPECT_EQ(Path(), "/leave") << "the last call timed out, too";
    RespondByName("");
    leave();
    EXPECT_EQ(Path(), "/watch");
    RespondByName("");
    EXPECT_FALSE(Factory.HasOverdueCalls());
}

TEST_F(NamedCallsTest, DropsRefusedCallsUnlessTheSessionExpired) {
    const std::pair<const char*, bool> cases[] = {{R"({"ErrorCode":1002})", true},
                                                  {R"({"ErrorCode":10011})", false}};
    for (const auto& [refusal, isKept] : cases) {
        Factory.Call(BringHomeRequest()).Execute();
        const std::string name = Name();
        RespondByName(refusal, 400);
        EXPECT_EQ(Factory.Kept.Has(name), isKept) << refusal;
        Factory.Kept.Settle(name);
    }
}

TEST_F(NamedCallsTest, TakesBackUnansweredPurchases) {
    BingoPreferences preferences;
    Factory.Kept.KeepIn(preferences);
    Factory.Call<BuySeedsRequest>().Execute();
    const std::string name = Name();
    EXPECT_TRUE(preferences.Has("KeptCalls"));  // in case the game is killed now
    Lose();

    KeptCalls next;
    next.KeepIn(preferences);
    ASSERT_EQ(next.Of("42", Time.UtcNow()).size(), 1U);
    EXPECT_EQ(next.Of("42", Time.UtcNow()).front().Path, "/takeBack");
    EXPECT_EQ(next.Of("42", Time.UtcNow()).front().Body, R"({"callName":")" + name + R"("})");
    EXPECT_TRUE(next.Of("42", Time.UtcNow() + std::chrono::days(31)).empty());

    Factory.Call<BuySeedsRequest>().Execute();
    EXPECT_EQ(Path(), "/takeBack");
    RespondByName("");
    EXPECT_EQ(Path(), "/seeds");
    RespondByName("{}");
    EXPECT_FALSE(preferences.Has("KeptCalls"));

    for (const bool isLost : {false, true}) {
        Factory.Call<BuySeedsRequest>().Execute();
        if (isLost)
            Unplug();
        RespondByName("{}", 400);
        EXPECT_EQ(Factory.HasOverdueCalls(), isLost) << "the first one may have been carried out";
    }
}

TEST_F(NamedCallsTest, DropsQueuedCallsOfAnotherAccount) {
    Factory.Call<LeaveRequest>()
        .WithSuccessHandler(
            [&](const NoResponse&) { Factory.StartSession("43", "secret", "session", "salt", "01:00:00"); })
        .Execute();
    Noted(Factory.Call<LeaveRequest>()).Execute();
    RespondByName("");
    EXPECT_EQ(Results, std::vector<std::string>{"HttpClientError: "});
}

TEST_F(NamedCallsTest, NeverRetriesUnsendableRequests) {
    const LogTest log;
    Noted(Factory.Call<LeaveRequest>()).WithHeader("x-checksum", "mine").Execute();
    EXPECT_EQ(Results, std::vector<std::string>{"HttpClientError: "});
    EXPECT_EQ(log.Texts.size(), 1);
}

TEST_F(RequestFactoryTest, NeverRetriesWithoutCallNames) {
    Noted(Factory.Call<BuySeedsRequest>()).Execute();
    EXPECT_TRUE(Sent().NeedsNewConnection);
    Unplug();
    EXPECT_EQ(Results, std::vector<std::string>{"HttpClientError: "});
    Noted(Factory.Call<FindAnimalsRequest>()).Execute();
    EXPECT_TRUE(Sent().NeedsNewConnection);
    EXPECT_TRUE(Sent().Url.starts_with("https://services.example/animals/"));
}

TEST(DurationFromText, ReadsDurationsOfTheServices) {
    EXPECT_EQ(DurationFromText("01:30"), std::chrono::minutes(90));
    EXPECT_EQ(DurationFromText("2.00:00:30"), std::chrono::hours(48) + std::chrono::seconds(30));
    EXPECT_EQ(DurationFromText("00:00:00.0000001"), TimeSpan(1));
    EXPECT_GT(DurationFromText("10675199.02:48:05.4775807"), std::chrono::years(1000));
    for (const char* text : {"", "1", "soon", "x.01:00", "01:00x", "25:00", "-1.01:00", "03:00+02:00"})
        EXPECT_FALSE(DurationFromText(text)) << text;
}

TEST(TamperProofing, DetectsChanges) {
    const TamperProofing signer("test-secret");
    const std::string signedText = signer.Sign(RescueResponse{.fed = 3}, "42");
    EXPECT_EQ(signedText, signer.Sign(R"({"fed":3,"note":null})", "42"));
    RescueResponse record;
    EXPECT_TRUE(signer.TryRecover(signedText, "42", record));
    EXPECT_EQ(record.fed, 3);

    EXPECT_FALSE(signer.TryRecover(signedText, "43", record));
    EXPECT_EQ(record.fed, 3);
    std::string changed = signedText;
    changed.replace(changed.find('3', 16), 1, "9");
    EXPECT_FALSE(signer.TryRecover(changed, "42", record));
    for (const std::size_t length : {0, 15, 16, 20}) {
        EXPECT_FALSE(signer.TryRecover(signedText.substr(0, length), "42", record));
        EXPECT_EQ(record.fed, 0);
    }
}

}  // namespace bingo
