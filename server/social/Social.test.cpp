#include "online/records/BnSocial.h"
#include "online/records/ExternalIdentity.h"
#include "online/records/FacebookGraph.h"
#include "online/records/HealthCheck.h"
#include "online/records/Leaderboard.h"
#include "online/records/Match.h"
#include "server/ServerTest.h"
#include "server/social/Friends.h"
#include "server/social/Neighbours.h"

namespace bingo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

constexpr auto Provider = ExternalIdentityProvider::Facebook;
constexpr auto Otter = "1001", Deer = "1002", Snail = "1004", Duck = "1005", Fox = "1007", Mole = "1009",
               Bee = "1012";

class SocialServerTest : public ServerTest {
  protected:
    void Connect() {
        Me = LogInAs(Server, "Otter");
        Server.Identities.Link(Player.Id, Provider, Me.UserId);
    }
    WebResponse Fetch(const std::string& path, const std::string& body = "") {
        return Server.Respond({path.starts_with("http") ? path : "http://127.0.0.1:7/social/" + path,
                               body.empty() ? "GET" : "POST",
                               body,
                               {{"Authorization", "Bearer " + Me.TokenString}}});
    }
    long Invite(const List<Text>& ids) {
        return Fetch("requests", ToJson(neighbours::Message{.to = ids})).Status;
    }
    bool Runs(std::int64_t itemTxId) {
        return Succeeded(
            Ask(RunItemTxRequest{
                    .id = std::to_string(itemTxId), .version = BnItemTxVersion::Ignore, .runCount = 1})
                .txOutput);
    }
    Text AccountOf(const char* socialId) {
        return std::to_string(Server.Identities.FindUser(Provider, socialId).value());
    }

    AccessToken Me;
};

TEST_F(SocialServerTest, TokensProveOnlyTheirOwnerAndExpire) {
    Connect();
    EXPECT_TRUE(IsProvenByToken(Server, Provider, Otter, Me.TokenString));
    EXPECT_FALSE(IsProvenByToken(Server, Provider, Deer, Me.TokenString));
    EXPECT_FALSE(IsProvenByToken(Server, "GameCenter", Otter, Me.TokenString));
    EXPECT_FALSE(IsProvenByToken(Server, Provider, Otter, "forged"));
    EXPECT_FALSE(IsProvenByToken(Server, Provider, "", ""));
    EXPECT_THAT(Server.Db.All<std::string>("SELECT hash FROM neighbourTokens"),
                ElementsAre(Not(HasSubstr(Me.TokenString))));
    EXPECT_EQ(Fetch("login", ToJson(neighbours::Login{.id = Fox})).Status, 403);

    Time.SetUtcNow(Time.UtcNow() + std::chrono::days(59));
    EXPECT_EQ(Fetch("renew", "{}").Status, 200);
    Time.SetUtcNow(Time.UtcNow() + std::chrono::days(59));
    EXPECT_TRUE(IsProvenByToken(Server, Provider, Otter, Me.TokenString)) << "renewed";
    Time.SetUtcNow(Time.UtcNow() + std::chrono::days(2));
    EXPECT_FALSE(IsProvenByToken(Server, Provider, Otter, Me.TokenString));
    EXPECT_EQ(Fetch("graph/me").Status, 401);

    Me = LogInAs(Server, "Otter");
    EXPECT_EQ(Fetch("logout", "{}").Status, 200);
    EXPECT_EQ(Invite({Mole}), 401);
}

TEST_F(SocialServerTest, FriendListsHavePagesOfUpToFive) {
    Connect();
    const auto getPages = [&](const std::string& limit) {
        std::vector<std::size_t> sizes;
        for (Text next = "graph/me/invitable_friends?fields=id&limit=" + limit; !next.empty();) {
            const auto page = FromJson<FBGetFriendsData>(Fetch(next).Body);
            sizes.push_back(page.data.size());
            next = page.paging->next;
        }
        return sizes;
    };
    EXPECT_THAT(getPages("9"), ElementsAre(5, 5, 3));
    EXPECT_THAT(getPages("4"), ElementsAre(4, 4, 4, 1));

    const auto people =
        FromJson<Map<std::string, FBFriendData>>(Fetch("graph/?ids=[1007,x%2C1001,9]&fields=id").Body);
    ASSERT_EQ(people.size(), 1);
    EXPECT_EQ(people.At(Fox).picture->data->url, "http://127.0.0.1:7/social/pictures/fox.png");
    EXPECT_EQ(Fetch("graph/?ids=[]&fields=id").Body, "{}");
}

TEST_F(SocialServerTest, PicturesAndPagesNeedNoLogin) {
    for (const ServerNeighbour& person : Content->Tables.Neighbours)
        EXPECT_THAT(Fetch("graph/" + person.Id + "/picture?width=64").Body.substr(0, 24),
                    testing::EndsWith(std::string("IHDR\0\0\0\x40\0\0\0\x40", 12)))
            << person.Name;
    EXPECT_EQ(Fetch("pictures/../services/social.json").Status, 404);

    const auto config = Server.Ask(HealthcheckRequest(), {.ServerUrl = "http://127.0.0.1:7"}).config;
    for (std::size_t i = 0; i < config->Keys.size(); ++i)
        if (config->Keys[i].starts_with("Url_"))
            EXPECT_THAT(Fetch(FromJson<Text>(config->Values[i])).Body, HasSubstr("<h1>")) << config->Keys[i];

    // A browser shows other types as plain text, or not at all.
    for (const auto& [address, type] : {std::pair("", "text/html; charset=utf-8"),
                                        {"http://127.0.0.1:7/pages/faq.html", "text/html; charset=utf-8"},
                                        {"http://127.0.0.1:7/pages/plain.css", "text/css"},
                                        {"pictures/character-3006.png", "image/png"},
                                        {"graph/1001/picture", "image/png"}})
        EXPECT_EQ(Fetch(address).Headers["Content-Type"], type) << address;
}

TEST_F(SocialServerTest, ThePageEscapesSentMessages) {
    Connect();
    const neighbours::Message post{.to = {Duck},
                                   .text = "<script>1</script>",
                                   .link = "javascript:\"",
                                   .picture = "/social/pictures/\" onerror=\"1"};
    ASSERT_EQ(Fetch("posts", ToJson(post)).Status, 200);
    const std::string page = Fetch("").Body;
    EXPECT_THAT(page, HasSubstr("Otter posts to Duck"));
    EXPECT_THAT(page, testing::AllOf(HasSubstr("&#60;script&#62;1"), Not(HasSubstr("<script")),
                                     Not(HasSubstr("\" onerror"))));
}

TEST_F(SocialServerTest, DialogsOfferOnlyFittingRecipients) {
    Connect();
    const auto count = [&](const neighbours::Message& message) {
        return FromJson<List<neighbours::Name>>(Fetch("recipients", ToJson(message)).Body).size();
    };
    EXPECT_EQ(count({.filters = {"app_users"}}), 5u);
    EXPECT_EQ(count({.filters = {"app_non_users"}}), 13u);
    EXPECT_EQ(count({.filters = {"app_non_users"}, .excludeIds = {Mole, Bee}}), 11u);
    EXPECT_EQ(count({.filters = {"all"}, .maxRecipients = 3}), 3u);
    EXPECT_EQ(count({.to = {Mole, Duck}}), 2u);
}

TEST_F(SocialServerTest, AcceptedInvitationsAddFriendsAndOpponents) {
    EXPECT_THAT(GetFriendIds(Server, Player.Id), testing::IsEmpty());
    Connect();
    EXPECT_EQ(Invite({Mole, "stranger"}), 400);
    EXPECT_EQ(GetFriendIds(Server, Player.Id).size(), 5);
    EXPECT_EQ(Invite({Mole, Bee, Deer}), 200);
    const List<Text> opponents = Ask(BnMatchStartRequest{.RoomId = 1, .CardNumber = 2}).Meta->Opponents;
    EXPECT_THAT(opponents, ElementsAre(Snail, Duck, "1006", Fox, "1008", Mole));
}

TEST_F(SocialServerTest, LooksUpOnlySocialIds) {
    Connect();
    Server.Identities.Link(Player.Id, "Email", "otter@example.org");
    Server.Users.SetDisplayName(Player.Id, "Splash");
    const auto found =
        Ask(UserInfoByExternalIdentityRequest{
                {{Provider, Fox}, {Provider, Deer}, {"Email", "otter@example.org"}, {Provider, Otter}}})
            .externalIdentities;
    ASSERT_EQ(found.size(), 2);
    EXPECT_EQ(ToJson(*found[0].userInfo), ToJson(UserInfo{.id = AccountOf(Fox), .displayName = "Fox"}));
    EXPECT_EQ(found[1].userInfo->displayName, "Splash");
}

TEST_F(SocialServerTest, PaysEachSocialRewardOnceWhenEarned) {
    const int before = Owned(BnItemDefId::SOFT_CURRENCY);
    EXPECT_EQ(Ask(BnRewardInviteRequest()).Result, "Failure_NoInvites");
    EXPECT_FALSE(Runs(BnItemTxId::RewardInviteAll));
    Connect();
    Invite({Bee});
    for (const std::int64_t other : {20000, 20010, 20030, 20040, 20060})
        EXPECT_FALSE(Runs(other)) << other;
    EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), before);

    Fetch("requests", ToJson(neighbours::Message{.filters = {"app_non_users"}}));
    for (const bool isFirst : {true, false}) {
        EXPECT_EQ(Ask(BnRewardInviteRequest()).Result == "Success", isFirst);
        EXPECT_EQ(Runs(BnItemTxId::RewardLikeFacebook), isFirst);
        EXPECT_EQ(Runs(BnItemTxId::RewardInviteAll), isFirst);
        EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), before + 5 + 5 + 20);
    }
}

TEST_F(SocialServerTest, InvitingEverybodyPaysEvenIfNobodyAccepts) {
    // Those who accept have already joined another player of this machine.
    Neighbours::Of(Server).Send(Deer, true, {.filters = {"app_non_users"}});
    Connect();
    const std::vector<std::string> others = Server.Network->GetInvitable(Otter);
    for (const std::string& other : others) {
        Invite({other});
        EXPECT_EQ(Runs(BnItemTxId::RewardInviteAll), other == others.back()) << other;
    }
}

TEST_F(SocialServerTest, BoardsHaveTheBestScoresOfGivenUsers) {
    Connect();
    WinRoomsUpTo(Server, Player.Id, 1);  // with just the first star
    EnterScore(Server, Player.Id, 1, 5, MatchOutcome::Lose);
    const LeaderboardsByMapResponse response = Ask(GetLeaderboardsByMapRequest{
        .mapName = "1",
        .userIds = {AccountOf(Snail), AccountOf(Otter), AccountOf(Fox), AccountOf(Duck), "x"}});
    EXPECT_EQ(response.map, "1");
    std::vector<std::string> rows;
    for (const LeaderboardEntry& entry : response.leaderboards.at(0).entries)
        rows.push_back(entry.userInfo->displayName + " " + ToText(entry.reportInfo->outcome));
    EXPECT_THAT(rows, ElementsAre("Fox Win", "Duck Win", "Otter Win", "Snail Lose"));

    const GetLeaderboardsByMapRequest far{.mapName = "9", .userIds = {AccountOf(Duck)}};
    EXPECT_THAT(Ask(far).leaderboards.at(0).entries, testing::IsEmpty());
    EXPECT_THROW(Ask(GetLeaderboardsByMapRequest{.mapName = "garden"}), Refusal);
}

TEST_F(SocialServerTest, StatisticsAreSummedWithinTheirLimits) {
    const auto report = [this](const List<Text>& names, const List<std::int64_t>& values) {
        const BnSocialPlatformStatUpdateRequest request{
            .Values = std::make_shared<BnSocialPlatformValues>(names, values)};
        return ToJson(UpdatePlatformStats(Server, &request, Player)->StatsChanged);
    };
    EXPECT_EQ(report({"StarsEarned", "Daub", "LevelCompletedSuccess"}, {2, 9, INT64_MAX}),
              R"({"Ids":[1,2],"Values":[2,100]})");
    EXPECT_EQ(report({"LevelCompletedSuccess", "StarsEarned", "StarsEarned", "StarsEarned"}, {1, 3, -9}),
              R"({"Ids":[1],"Values":[5]})");
}

}  // namespace
}  // namespace bingo
