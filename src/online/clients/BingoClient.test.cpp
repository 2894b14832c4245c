#include "online/clients/BingoClient.h"

#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "online/clients/AccountClient.h"
#include "online/clients/AnalyticsClient.h"
#include "online/clients/BingoServicesClient.h"
#include "online/clients/BnBankedRewardClient.h"
#include "online/clients/BnBonusRewardClient.h"
#include "online/clients/BnChallengeClient.h"
#include "online/clients/BnEventClient.h"
#include "online/clients/BnGachaClient.h"
#include "online/clients/BnGiftingClient.h"
#include "online/clients/BnLeaderboardClient.h"
#include "online/clients/BnMatchClient.h"
#include "online/clients/BnNewsfeedClient.h"
#include "online/clients/BnSocialClient.h"
#include "online/clients/BnSocialPlatformClient.h"
#include "online/clients/DeepLinkClient.h"
#include "online/clients/HealthcheckClient.h"
#include "online/clients/MatchClient.h"
#include "online/clients/ProductKeyClient.h"
#include "online/clients/SocialClient.h"
#include "online/request/RequestTest.h"

namespace bingo {
namespace {

class BingoClientTest : public RequestTest {
  protected:
    BingoClientTest() {
        Time.SetServerNow(Time.UtcNow() - std::chrono::hours(1));  // the device's clock is fast
        Client.ItemTxClient->OnItemTxCacheUpdated.Add({this, &BingoClientTest::OnUpdated});
    }
    void OnUpdated() { Applied += std::to_string(Client.ItemTxClient->GetItemDefQuantity(1000)); }

    // Replaces each $1, $2 and so on by an output that sets the quantity of item 1000 to this number.
    void RespondWithOutputs(std::string json) {
        for (auto at = json.find('$'); at != json.npos; at = json.find('$'))
            json.replace(
                at, 2,
                R"({"txInstanceOutputs": [{"itemsChanged": [{"id": 1, "itemDef_id": 1000, "quantity": )" +
                    json.substr(at + 1, 1) + "}]}]}");
        Respond(json);
    }
    std::string SentTo() { return Sent().Method + " " + Sent().Url.substr(Factory.ServerRootUrl.size()); }
    void Pass(TimeSpan time) { Time.Skip(time); }

    // Sends a request, checks its route and body, and responds with outputs that must be applied in the order
    // of their numbers.
    void Expect(auto request, const std::string& route, std::string_view inBody,
                const std::string& response = "{}") {
        SCOPED_TRACE(route);
        std::optional<std::string> appliedBefore;
        Applied.clear();
        request.WithSuccessHandler([&](const auto&) { appliedBefore = Applied; }).Execute();
        EXPECT_EQ(SentTo(), route);
        EXPECT_NE(Sent().Body.find(inBody), std::string::npos) << Sent().Body;
        RespondWithOutputs(response);
        EXPECT_EQ(appliedBefore, std::string("123456789", std::ranges::count(response, '$')));
    }

    BingoClient Client{Factory, Time};
    std::string Applied;
};

TEST_F(BingoClientTest, AppliesOutputsInOrderBeforeCallingHandlers) {
    const std::string report = R"({"TxOutputRescue": $3, "TxOutputReward": $2, "TxOutputStar": $1})";
    const std::string granted = R"({"Result": "FAILURE", "TxOutput": $1})";
    const std::string charged = R"({"Result": "FAILURE", "TxOutputCost": $1})";

    BnMatchClient& match = *Client.BnMatchClient;
    Expect(match.MatchStart(match.CreateBnMatchStartRequest(3, 2, {3000}, "")), "POST /bnMatchStart",
           R"({"RoomId":3,"RoomAbSegment":"","CardNumber":2,"CharacterIds":[3000]})", charged);
    Expect(match.MatchReport(match.CreateBnMatchReportRequest(9, 500, 1, 2, {}, "")), "POST /bnMatchReport",
           R"("Score":500,"StarStart":1,"StarEarned":2)", report);
    Expect(match.MatchPurchaseBonusBingo(match.CreateBnMatchPurchaseBonusBingoRequest(4)),
           "POST /bnMatchPurchaseBonusBingo", R"({"Id":4})", granted);

    BnEventClient& events = *Client.BnEventClient;
    Expect(events.JoinEvent(6), "POST /bnEventJoin", R"({"EventId":6})", charged);
    Expect(events.EventMatchStartNext(6, 4, {3001}), "POST /bnEventMatchStartNext",
           R"({"EventId":6,"RoomId":0,"CardNumber":4,"CharacterIds":[3001]})", charged);
    Expect(events.EventMatchReport(events.CreateEventMatchReportRequest(6, "s", 500, 1, 2, {})),
           "POST /bnEventMatchReport", R"("Score":500,"StarStart":1,"StarEarned":2)", report);
    Expect(events.SyncEvents(), "POST /bnEventSync", "", R"({
        "ExpiredEvents": [{"EventRewards": {"ProcessedRankRewards": $4}}],
        "ActiveEvents": [{}, {"EventRewards": {"ProcessedBonusRewards": $3, "ProcessedRankRewards": $2,
                                               "ProcessedCompleteRewards": $1}}]})");

    Expect(Client.BnGachaClient->CalculateAndClaimReward(3000, 7, 200), "POST /bnGachaReward",
           R"({"CharacterId":3000,"SpinCostTxId":7,"WheelLayoutIndex":200})",
           R"({"TxOutputReward": $2, "TxOutputCost": $1})");
    Expect(Client.BnChallengeClient->BnChallengeClaim({}), "POST /bnChallengeReport",
           R"("CreateRequest":null)", granted);
    Expect(Client.BnGiftingClient->SendFromInventory({}), "POST /bnGiftCollectionItem", "Gifts", granted);
    Expect(Client.BnBonusRewardClient->ClaimScheduledReward(), "POST /bnBonusRewardScheduledClaim", "",
           granted);
    Expect(Client.BnBonusRewardClient->ClaimAdWatchReward("Editor", "signed"),
           "POST /bnBonusRewardAdWatchClaim", R"("PurchaseProvider":"Editor","AdWatchPayload":"signed")",
           granted);
    Expect(Client.BnBankedRewardClient->ClaimBankedReward({}), "POST /bnBankedRewardClaim", "",
           R"({"Result": "SUCCESS", "TxOutput": $1})");
    Expect(Client.BnSocialClient->RewardInvite(), "POST /bnsocial/rewardinvite", "{}", granted);
    Expect(Client.ProductKeyClient->RedeemProductKey("a/b"), "GET /redeemproductkey/a%2Fb", "",
           R"({"itemTxOutput": $1})");
    Expect(Client.ServiceClient->RewardMigration({}), "POST /bnstart/migrationreward", "{}", granted);
    Expect(Client.ServiceClient->RewardLink("Email"), "POST /bnstart/linkreward", R"({"Provider":"Email"})",
           granted);
    Expect(Client.ServiceClient->RewardLink("Email"), "POST /bnstart/linkreward", "",
           R"({"Result": "Success"})");
}

TEST_F(BingoClientTest, RefusedBankClaimsChangeNothing) {
    Client.BnBankedRewardClient->ClaimBankedReward({}).Execute();
    RespondWithOutputs(R"({"Result": "FAILURE", "TxOutput": $1})");
    EXPECT_EQ(Applied, "");
}

TEST_F(BingoClientTest, StartingAMatchClearsTheLastResponse) {
    BnMatchClient& match = *Client.BnMatchClient;
    match.MatchStart({}).Execute();
    Respond(R"({"Meta": {"MatchId": 9}})");
    EXPECT_EQ(match.MatchStartResponse.value().Meta->MatchId, 9);

    match.MatchStart({}).Execute();
    Unplug();
    EXPECT_FALSE(match.MatchStartResponse);
}

TEST_F(BingoClientTest, StartCombinesSeveralRequests) {
    Time.SetLocalOffsetMinutes(330);
    const XDictionary<std::string, Text> config{
        {"", "x"}, {"coppa.reportedbirthyear", "1990"}, {"none", Text()}};
    Client.ServiceClient
        ->Start(Client.ServiceClient->CreateBnStartRequest(config, "Editor", 3855, 8, "de", {}, "b", "r"))
        .Execute();
    for (const char* const part :
         {R"("clientType":"Editor","contentSupportVersion":4)",
          R"("challengeRefreshRequest":{"MinutesOffset":330,"ContentSupportVersion":2})",
          R"("staticDataRequest":{"Version":3855,"Format":8,"RoomAbSegment":"r"})",
          R"("newsfeedSyncRequest":{"DateStart":0,"Locale":"de","Ab":[]})",
          R"("bonusRewardNextScheduledRequest":{"Ab":"b"})", R"("bankedRewardSyncRequest":{"Ab":""})",
          R"("Config":{"Keys":["coppa.reportedbirthyear"],"Values":["1990"]})"})
        EXPECT_THAT(Sent().Body, testing::HasSubstr(part));
}

TEST_F(BingoClientTest, SendsMapsAsLists) {
    using Changes = XDictionary<std::int64_t, std::int64_t>;
    EXPECT_EQ(ToJson(BingoServicesClient::CreateBnApplyItemInstanceDeltaRequest(
                  Changes{{1002, -3}, {1001, 0}, {1000, 5}})),
              R"({"Deltas":[{"ItemDefId":1002,"Quantity":-3},{"ItemDefId":1000,"Quantity":5}]})");
    EXPECT_EQ(ToJson(BingoServicesClient::CreateBnApplyItemInstanceDeltaRequest(Changes{{1001, 0}})),
              R"({"Deltas":[]})");
    EXPECT_EQ(ToJson(BnSocialPlatformClient::CreateSocialPlatformStatUpdateRequest(
                  "g", XDictionary<std::string, std::int64_t>{{"daub", 40}, {"bingo", 2}})),
              R"({"GameCenterId":"g","Values":{"Names":["daub","bingo"],"Values":[40,2]}})");
}

TEST_F(BingoClientTest, ASecondStartReplacesThePlatforms) {
    BnSocialPlatformClient& platforms = *Client.BnSocialPlatformClient;
    platforms.Start({{.id = 1}}, {{.id = 10}}, {{.id = 100}});
    platforms.Start({{.id = 2}}, {{.id = 20, .key = "wins"}}, {});
    EXPECT_FALSE(platforms.BnSocialPlatformMap.ContainsKey(1));
    EXPECT_EQ(platforms.BnSocialPlatformStatDefMap.At(20).key, "wins");
    EXPECT_TRUE(platforms.SocialPlatformStatMaps.empty());
}

TEST_F(BingoClientTest, OnlyAnotherLanguageReplacesNewsTexts) {
    BnNewsfeedClient& news = *Client.BnNewsfeedClient;
    const auto sync = [&](const char* response) {
        news.Sync({}).Execute();
        Respond(response);
    };
    sync(
        R"({"Result": "Success", "DateCurrent": 100, "Locale": "en", "Newsfeeds": [{"Id": 1, "Tag": "first"}],
             "NewsfeedTexts": [{"NewsfeedId": 1, "Locale": "en", "Content": "Hello"}, {"NewsfeedId": 2}]})");
    sync(
        R"({"Result": "Success", "DateCurrent": 200, "Locale": "en", "Newsfeeds": [{"Id": 1, "Tag": "second"}],
             "NewsfeedTexts": [{"NewsfeedId": 1, "Locale": "en", "Content": "Hi"}]})");
    sync(R"({"Result": "Failure", "DateCurrent": 300, "Locale": "en", "Newsfeeds": [{"Id": 3}]})");
    EXPECT_EQ(news.GetNewsfeeds().size(), 1);
    EXPECT_EQ(news.GetNewsfeedTexts().size(), 1);
    EXPECT_EQ(news.GetNewsfeedById(1)->Tag, "first");
    EXPECT_EQ(news.GetNewsfeedTextById(1)->Content, "Hello");
    EXPECT_EQ(news.CreateSyncRequest("en", {}).DateStart, 200);
    EXPECT_EQ(news.CreateSyncRequest("de", {}).DateStart, 0);

    sync(R"({"Result": "Success", "Locale": "de",
             "NewsfeedTexts": [{"NewsfeedId": 1, "Locale": "de", "Content": "Hallo"}]})");
    EXPECT_EQ(news.GetNewsfeedTextById(1)->Content, "Hallo");
}

TEST_F(BingoClientTest, HealthCheckSetsTheClockAndSalt) {
    HealthcheckClient& health = *Client.HealthcheckClient;
    EXPECT_EQ(health.ClientSupport(), "Invalid");
    Expect(health.CheckServerHealth("Editor", "1&a=b", "42"),
           "GET /healthcheck?clientType=Editor&clientVersion=1%26a%3Db&salt_userId=42", "",
           R"({"serverTime": "2027-01-02T12:00:00Z", "clientSupport": "Ok", "loginSalt": "pepper"})");
    Pass(std::chrono::seconds(90));
    EXPECT_EQ(health.ClientSupport(), "Ok");
    EXPECT_EQ(health.ProjectedServerTime(), FromJson<Date>(R"("2027-01-02T12:01:30Z")"));
    EXPECT_EQ(Client.AccountClient->NextUserId(), "42");
    EXPECT_EQ(Client.AccountClient->NextSalt(), "pepper");

    bool isReported = false;
    health.CheckServerHealth("Editor", "1", "42")
        .WithFailureHandler([&](const RequestInfo&) { return isReported = true; })
        .Execute();
    Unplug();
    EXPECT_TRUE(isReported);
    EXPECT_EQ(health.ClientSupport(), "Invalid");
    EXPECT_FALSE(health.ProjectedServerTime());
}

TEST_F(BingoClientTest, LogsWhyTheHealthCheckFails) {
    const LogTest logged;
    const auto check = [&] { Client.HealthcheckClient->CheckServerHealth("Editor", "1", "").Execute(); };
    check();
    Unplug();
    check();
    Respond(R"({"Status": 403, "ErrorCode": 403, "Description": "Signed with another secret"})", 403,
            {{"Content-Type", "application/json"}});
    check();
    Respond("<html>", 502, {{"Content-Type", "text/html"}});
    EXPECT_THAT(logged.Texts, testing::ElementsAre("The services can't be used: Couldn't connect to server",
                                                   "The services can't be used: Signed with another secret"));
}

TEST_F(BingoClientTest, LeaderboardQueriesEscapeValuesNotSeparators) {
    LeaderboardClient boards(Factory);
    Expect(boards.GetLeaderboardsByMap("7", "a&b", {"1,2", "3"}, {"v w", "="}, {"k", "l"}, 5, 10),
           "GET "
           "/maps/7/"
           "leaderboards?userIds=1%2C2,3&matchType=a%26b&reportMetaKeys=k,l&viewName=v%20w&viewValue=%3D&"
           "startRank=5&limit=10",
           "");
    Expect(
        boards.GetLeaderboardsForMap("m", "7", {}, -1, -1, {}),
        "GET "
        "/maps/7/leaderboards?userIds=&matchType=m&reportMetaKeys=&viewName=&viewValue=&startRank=0&limit=0",
        "");
    Expect(
        boards.GetLeaderboardsForUserIds(std::vector<Text>(), "m", "7", {}, {}),
        "GET "
        "/maps/7/leaderboards?userIds=0&matchType=m&reportMetaKeys=&viewName=&viewValue=&startRank=0&limit=0",
        "");
    Expect(boards.GetLeaderboardsForUserId("42", {}, {}),
           "GET /users/42/leaderboards?maps=*&reportMetaKeys=", "");
    Expect(boards.GetLeaderboardsNearMeForMap("d", "7", 3, {}), "POST /maps/7/leaderboardsNearMe",
           R"("leaderboardDefId":"d","mapName":"7","viewName":null,"limit":3)");
}

TEST_F(BingoClientTest, CachesBoardsForFiveMinutes) {
    BnLeaderboardClient& boards = *Client.LeaderboardClient;
    const auto isKept = [&](const char* room, const char* matchType = "MatchStandard") {
        std::int64_t id = 0;
        boards.GetLeaderboardsByMap(room, matchType, {}, {}, {}, 0, 0)
            .WithSuccessHandler(
                [&](const LeaderboardsByMapResponse& response) { id = response.leaderboards.at(0).id; })
            .Execute();
        if (id == 5)
            return true;
        Respond(R"({"map": ")" + std::string(room) +
                R"(", "leaderboards": [{"id": 5, "matchType": "MatchStandard"}]})");
        return false;
    };
    EXPECT_FALSE(isKept("7"));
    Pass(std::chrono::seconds(299));
    EXPECT_TRUE(isKept("7"));
    Pass(std::chrono::seconds(1));
    EXPECT_FALSE(isKept("7"));

    EXPECT_FALSE(isKept("8"));
    EXPECT_FALSE(isKept("8", "MatchEvent"));
    EXPECT_FALSE(isKept("no number"));
    boards.UnsetEntry("MatchStandard", 7);
    EXPECT_FALSE(isKept("7"));
    EXPECT_TRUE(isKept("8"));
    boards.Reset();
    EXPECT_FALSE(isKept("8"));
}

TEST_F(BingoClientTest, SmallClientsSendAllValues) {
    Expect(Client.MatchClient->CreateMatch("m", "t", 4), "POST /matches",
           R"({"map":"m","matchType":"t","maxPlayers":4})");
    Expect(Client.MatchClient->ReportMatchOutcome("42", "9", MatchOutcome::Win, {}, {}),
           "POST /matches/9/report",
           R"({"matchId":null,"playerStats":[{"outcome":"Win","userId":"42","stats":[])");
    Expect(Client.MatchClient->GetReport("3"), "GET /reports/3", "");
    Expect(Client.DeepLinkClient->Click("a?b"), "GET /deeplink/a%3Fb", "");
    Expect(Client.SocialClient->ReportFriends({{"Email", "e"}}), "POST /users/extUserInfo",
           R"({"lookups":[{"provider":"Email","id":"e"}]})");
    Expect(Client.AnalyticsClient->LogHardwareSurvey("i", "m", "s"), "POST /analytics/survey",
           R"({"DeviceId":"i","DeviceModel":"m","Survey":"s"})");
    Expect(
        Client.AnalyticsClient->LogExceptionReport({}, "i", "m", "what", "where", "c", "x"),
        "POST /analytics/exception",
        R"("DeviceId":"i","DeviceModel":"m","Message":"what","StackTrace":"where","Context":"c","Meta":"x")");
}

}  // namespace
}  // namespace bingo
