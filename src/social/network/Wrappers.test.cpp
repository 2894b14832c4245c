#include "foundation/LogTest.h"
#include "platform/sdk/SocialSdkTest.h"
#include "social/network/FacebookWrapper.h"
#include "social/network/GameCenterWrapper.h"

namespace bingo {
namespace {

using testing::ElementsAre;
using testing::EndsWith;

class WrapperTestBase : public testing::Test {
  protected:
    auto Note() {
        return [this](bool isSuccess, const auto&... payload) {
            Results.push_back(isSuccess ? "ok" : "failed");
            (Append(payload), ...);
        };
    }
    void Append(const std::string& id) { Results.back() += " " + id; }
    void Append(const AccountData& account) { Append(account.first_name); }
    void Append(const SendMessageReturnData& sent) { Append(sent.request); }
    void Append(const List<LumoFriend>& friends) {
        for (const LumoFriend& person : friends)
            Append(person.socialID + person.url);
    }

    LogTest Logged;
    std::vector<std::string> Results;
};

class FacebookWrapperTest : public WrapperTestBase {
  protected:
    static SocialResult Page(const std::string& id, const std::string& next = "") {
        return {.RawResult = R"({"data": [{"id": ")" + id + R"("}], "paging": {"next": ")" + next + R"("}})"};
    }
    SocialSdkTest Sdk;
    FacebookWrapper Wrapper{Sdk};
};

TEST_F(FacebookWrapperTest, LoginNeedsInitAndAToken) {
    Wrapper.Login(Note());
    Wrapper.Init(Note());
    Sdk.FinishInit();
    for (const SocialResult& result :
         {SocialResult{.Cancelled = true}, {}, {.Token = AccessToken{"7", "secret"}}}) {
        Wrapper.Login(Note());
        EXPECT_EQ(Sdk.Respond(result), "login email user_friends");
    }
    Wrapper.Login(Note());
    EXPECT_THAT(Results, ElementsAre("failed ", "ok", "failed ", "failed ", "ok 7", "ok 7"));
    EXPECT_THAT(Sdk.Events, ElementsAre("activate"));
    EXPECT_EQ(Wrapper.GetAuthData()->authToken, "secret");

    Wrapper.RetrieveAccountData(Note());
    Sdk.Respond({.RawResult = R"({"id": "7", "first_name": "Otter"})"});
    EXPECT_EQ(Results.back(), "ok Otter");
    Wrapper.Logout(Note());
    EXPECT_EQ(Wrapper.GetAccountData()->first_name + Wrapper.GetAuthData()->id, "");
}

TEST_F(FacebookWrapperTest, ReadsPagesUntilTheyEndOrRepeat) {
    Wrapper.RetrieveFriends(Note());
    Wrapper.RetrieveInvitableFriends(25, Note());
    EXPECT_EQ(Sdk.Respond(Page("a", "a2")),
              "/me/friends?fields=id,name,first_name,picture.height(64).width(64)");
    EXPECT_THAT(Sdk.Respond(Page("x", "x2")), EndsWith("width(64)&limit=25"));
    EXPECT_EQ(Sdk.Respond(Page("b", "a2")), "a2");
    Sdk.Respond({.RawResult = R"({"data": [{"id": "y", "picture": {"data": {"url": ".png"}}}]})"});
    EXPECT_THAT(Results, ElementsAre("ok a b", "ok x y.png"));
}

TEST_F(FacebookWrapperTest, FailedPageDiscardsTheList) {
    for (const SocialResult& second : {SocialResult{.Error = "gone"}, {.RawResult = "<html>"}}) {
        Wrapper.RetrieveFriends(Note());
        Sdk.Respond(Page("a", "a2"));
        Sdk.Respond(second);
    }
    EXPECT_THAT(Results, ElementsAre("failed", "failed"));
}

TEST_F(FacebookWrapperTest, SendsOnlyWhenLoggedIn) {
    Wrapper.PostToWall({}, Note());
    Sdk.Token = AccessToken{"7", "secret"};
    Wrapper.PostToWall({.friendID = "8", .linkName = "Beat that"}, Note());
    Sdk.Respond({.Cancelled = true});
    Wrapper.SendMessageToFriend({.friendIDs = {"8"}, .maxRecipients = 3}, Note());
    Sdk.Respond({.RawResult = R"({"request": "r1", "to": ["8"]})"});
    EXPECT_THAT(Results, ElementsAre("failed", "failed", "ok r1"));
    EXPECT_EQ(Sdk.Posts.at(0).ToId, "8");
    EXPECT_EQ(Sdk.Requests.at(0).MaxRecipients, 3);
}

class GameCenterWrapperTest : public WrapperTestBase, public IPlatformSocial {
  protected:
    std::string GetLocalUserId() const override { return "G:1"; }
    void LoadFriends(OnDone onDone) override { onDone(false); }
    std::vector<Profile> GetFriends() const override { return {{"G:2", "Fox"}}; }
    void ReportScore(const std::string& id, std::int64_t, OnDone onDone) override { onDone(id == "stars"); }
    void ReportProgress(const std::string&, double percent, OnDone onDone) override { onDone(percent == 50); }

    GameCenterWrapper Wrapper{*this};
};

TEST_F(GameCenterWrapperTest, ReportsFailUntilTheUserIsKnown) {
    Wrapper.ReportLeaderboardScore("stars", 3);
    Wrapper.ReportAchievementProgress("wins", 50, Note());
    EXPECT_EQ(Wrapper.GetAuthData()->id, "G:1");
    Wrapper.ReportLeaderboardScore("stars", 3);
    Wrapper.ReportLeaderboardScore("stars", 3, Note());
    Wrapper.ReportAchievementProgress("wins", 50, Note());
    Wrapper.RetrieveFriends(Note());
    Wrapper.Login(Note());
    EXPECT_THAT(Results, ElementsAre("failed", "ok", "ok", "failed G:2", "failed "));
}

}  // namespace
}  // namespace bingo
