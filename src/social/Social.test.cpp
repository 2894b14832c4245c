// The social services in the whole game, against the stand-in social network.
#include "app/settings/BingoPreferences.h"
#include "foundation/saving/Files.h"
#include "gameevent/GameEventHelper.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "match/BingoGame.h"
#include "online/records/BnBatch.h"
#include "online/records/BnEvent.h"
#include "online/records/BnSocial.h"
#include "platform/sdk/StandIn.h"
#include "player/ClientManager.h"
#include "player/ServiceCoppa.h"
#include "server/social/Neighbours.h"
#include "social/account/PopupAccountLinkFacebook.h"
#include "social/invite/SocialPrompts.h"
#include "social/network/ServiceSocial.h"
#include "social/network/ServiceSocialPlatform.h"
#include "social/people/ServiceSocialUser.h"
#include "store/screen/PurchaseResultPopups.h"
#include "ui/StandardPopups.h"

namespace bingo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class SocialServicesTest : public GameTest {
  protected:
    static ServiceSocialUser& Users() { return *BingoService::SocialUser; }
    static std::vector<std::string> NamesOf(const std::vector<SocialUser>& users) {
        std::vector<std::string> names;
        for (const SocialUser& user : users)
            names.push_back(user.FacebookUserName);
        return names;
    }
    static int InvitedCount() { return BingoService::Preferences->Get<int>(ServiceSocial::InvitedCountKey); }

    // Links the account with Otter's profile, then restarts and logs in to the social network as Otter.
    void StartAsOtter() {
        Start({.Progress = 1});
        ASSERT_TRUE(RestartAs("Otter"));
        ASSERT_EQ(Users().GetSocialUsersVerified().size(), 5);
    }
    bool HasDialog() { return Game->Stage().Find("StandInDialog"); }
};

TEST_F(SocialServicesTest, LoginLastsUntilLogout) {
    StartAsOtter();
    EXPECT_THAT(NamesOf(Users().GetSocialUsersVerified()),
                ElementsAre("Snail", "Duck", "Bear", "Fox", "Heron"));
    EXPECT_EQ(Users().GetSocialUsersInvitable().size(), 13);
    EXPECT_EQ(Owned(BnItemDefId::Rewarded_Invite_Accept), 1);
    EXPECT_TRUE(Users().AvatarSocial.TexturePacker.Has("1001"));
    const std::string token = BingoService::Social->Sdk.GetCurrentToken()->TokenString;

    Restart();
    EXPECT_FALSE(HasDialog());
    EXPECT_EQ(Users().GetSocialUsersVerified().size(), 5);

    Launch({.LogsOut = true});
    ASSERT_TRUE(TapOn("StandInDialog/Cancel"));
    EXPECT_TRUE(ComeToRest());
    InviteFriends();
    EXPECT_TRUE(TapOn("StandInDialog/Cancel") && WaitFor<PopupError>());
    EXPECT_EQ(Server().Network->FindOwner(token), std::nullopt);
    EXPECT_THAT(Logged.Texts, testing::Each(testing::Not(HasSubstr(token))));
}

TEST_F(SocialServicesTest, OnlyALongAbsenceEndsTheLogin) {
    StartAsOtter();
    for (int i = 0; i < 2; ++i) {
        SkipTime(std::chrono::days(40));
        Restart();
        EXPECT_FALSE(HasDialog());
    }
    Network.Alter("/social/renew", [](std::string& body) { body = "{}"; });  // sent by a gateway
    Restart();
    EXPECT_FALSE(HasDialog());
    SkipTime(std::chrono::days(61));
    Launch();
    EXPECT_TRUE(TapOn("StandInDialog/Otter"));
}

TEST_F(SocialServicesTest, ReportsOnlyAcceptedInvitations) {
    const auto isReported = [this] {
        return ReadFile(Data.Path() / StandInHost::RecordName)->find("invite_accepted") != std::string::npos;
    };
    using Result = BnRewardInviteResponse::RequestResult;
    Network.Alter<BnRewardInviteRequest>(
        [](BnRewardInviteResponse& response) { response.Result = Result::Failure_NoInvites; });
    StartAsOtter();
    EXPECT_FALSE(isReported());
    Give({{BnItemDefId::Rewarded_Invite_Accept, 0}});
    Restart();
    EXPECT_TRUE(isReported());
}

TEST_F(SocialServicesTest, NamesFriendsWithoutAFirstName) {
    StartAsOtter();
    Network.Alter("/social/graph/me/invitable_friends", [](std::string& body) {
        body = R"({"data": [{"id": "1009", "name": "Mole Underhill", "first_name": null}]})";
    });
    Restart();
    EXPECT_THAT(NamesOf(Users().GetSocialUsersInvitable()), ElementsAre("Mole Underhill"));
}

TEST_F(SocialServicesTest, CountsOnlySentInvitationsAndPaysOnce) {
    Network.Alter("/social/graph/me/invitable_friends", [](std::string& body) {
        body = ReplaceAll(body, {{R"("Bat")", R"("Toad")"}});  // two friends may share a first name
    });
    StartAsOtter();
    const std::vector<SocialUser> all = Users().GetSocialUsersInvitable();
    const std::int64_t diamonds = Owned(BnItemDefId::SOFT_CURRENCY);

    BingoService::Social->SendInviteTokens(all);
    ASSERT_TRUE(PlayUntil([&] { return HasDialog(); }));
    EXPECT_TRUE(Shows("Deer, Cat, Mole"));
    PressBack();
    Network.LoseRequest("/social/requests");
    BingoService::Social->SendInviteTokens(all);
    ASSERT_TRUE(TapOn("StandInDialog/Send"));
    PlayFor(1);
    EXPECT_EQ(InvitedCount(), 0);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);

    BingoService::Social->SendInviteTokens({all[0], all[0]});
    ASSERT_TRUE(TapOn("StandInDialog/Send"));
    PlayFor(1);
    EXPECT_EQ(InvitedCount(), 1);
    BingoService::Social->SendInviteTokens(
        Users().GetInvitableFriendsSubset(BingoService::Social->SentInviteSocialIds));
    ASSERT_TRUE(TapOn("StandInDialog/Send"));
    ASSERT_TRUE(WaitFor<PopupPurchaseSuccess>());
    EXPECT_EQ(InvitedCount(), 13);

    Restart();
    EXPECT_EQ(Users().GetSocialUsersVerified().size(), 8);
    InviteFriends();
    ASSERT_TRUE(TapOn("buttonContext") && TapOn("StandInDialog/Send"));
    PlayFor(1);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    EXPECT_EQ(Stored(BnItemDefId::SOFT_CURRENCY), diamonds + 20);
}

TEST_F(SocialServicesTest, RetriesTheRewardForInvitingAll) {
    StartAsOtter();
    std::vector<SocialUser> all = Users().GetSocialUsersInvitable();
    all.pop_back();
    BingoService::Social->SendInviteTokens(all);
    ASSERT_TRUE(TapOn("StandInDialog/Send") && ComeToRest());
    const std::int64_t diamonds = Owned(BnItemDefId::SOFT_CURRENCY);

    // Some have joined since, so no more friends are left to invite than were invited: the reward is due.
    Network.Refuse("/runitx");
    Restart();  // the failure isn't shown
    EXPECT_LT(Users().GetSocialUsersInvitable().size(), all.size());
    EXPECT_EQ(Network.Count("/runitx"), 1);
    Launch();
    ASSERT_TRUE(WaitFor<PopupPurchaseSuccess>());
    EXPECT_EQ(Owned(BnItemDefId::SOFT_CURRENCY), diamonds + 20);
}

TEST_F(SocialServicesTest, ShowsNoRewardThatIsRefused) {
    StartAsOtter();
    BingoService::Preferences->Set(ServiceSocial::InvitedCountKey, 100);  // the server has counted none
    Launch();
    EXPECT_FALSE(WaitFor<PopupPurchaseSuccess>(15));
    EXPECT_EQ(Network.Count("/runitx"), 1);
}

TEST_F(SocialServicesTest, FriendsSurviveFailuresButNotAnUnlink) {
    StartAsOtter();
    Network.LoseResponse("/social/graph/me/friends");
    Users().RequestFacebookUsersFriends();
    PlayFor(1);
    Network.Refuse("/users/extUserInfo");
    Users().RequestFacebookUsersFriends();
    PlayFor(1);
    EXPECT_EQ(Users().GetSocialUsersVerified().size(), 5);

    Network.Alter<UserInfoByExternalIdentityRequest>([](UserInfoByExternalIdentityResponse& response) {
        response.externalIdentities[0].userInfo->id = "snail";
        response.externalIdentities[1].userInfo = nullptr;
    });
    Users().RequestFacebookUsersFriends();
    PlayFor(1);
    EXPECT_THAT(NamesOf(Users().GetSocialUsersVerified()), ElementsAre("Bear", "Fox", "Heron"));

    Users().RequestFacebookUsersFriends();
    Users().ForgetFriends();
    PlayFor(1);
    EXPECT_EQ(Users().GetSocialUsersVerified().size(), 0);

    Users().SetPersistentVerifiedUserCount(5);
    Server().Identities.Unlink(UserId(), ExternalIdentityProvider::Facebook);
    Restart();
    EXPECT_EQ(Users().GetPersistentVerifiedUserCount(), 0);
}

TEST_F(SocialServicesTest, SilentSocialNetworkDoesntBlockTheGame) {
    StartAsOtter();
    Network.Delay("/social/*", 1000).Times = NetworkTest::Always;
    Restart();
    EXPECT_EQ(Users().GetPersistentVerifiedUserCount(), 5);
    BingoService::Social->SendInviteTokens({SocialUser()});
    EXPECT_TRUE(PlayUntil([] { return BingoService::Screen->ScreenCount() == 0; }));
    EXPECT_TRUE(BingoService::Social->Sdk.IsLoggedIn());
}

TEST_F(SocialServicesTest, DoesntSendTheTokenToOtherServers) {
    StartAsOtter();
    Network.Alter("/social/graph/me/friends", [](std::string& body) {
        body = R"({"data": [], "paging": {"next": "http://127.0.0.1:2/social/graph/me/friends"}})";
    });
    Users().RequestFacebookUsersFriends();
    PlayFor(1);
    EXPECT_TRUE(Users().FBFriendDataUserFriendMap().empty());
    EXPECT_EQ(Users().GetSocialUsersFacebook().size(), 5);
}

TEST_F(SocialServicesTest, LoadsThePlayersOfAnEventLeaderboard) {
    StartAsOtter();
    Settings.Config["GameEvent_LeaderboardPreCache"] = "1";
    const auto load = [this](std::int64_t eventId, std::shared_ptr<BnEventLeaderboardDto> board) {
        BingoService::Async->Enqueue([=] { return Users().RequestEventLeaderboardUsers(eventId, board); });
        PlayFor(1);
    };
    const auto board = std::make_shared<BnEventLeaderboardDto>();
    board->Entries = {
        {.SocialId = "1007"}, {}, {.SocialId = "]&x"}, {.SocialId = "1008"}, {.SocialId = "1007"}};
    load(1, board);
    EXPECT_THAT(NamesOf(Users().GetSocialUsersEventLeaderboard()), ElementsAre("Fox", "Heron"));
    EXPECT_TRUE(Users().AvatarEventLeaderboard.TexturePacker.Has("1007"));
    EXPECT_FALSE(Users().AvatarEventLeaderboard.TexturePacker.Has("1008"));
    EXPECT_EQ(GameEventHelper::GetEventLeaderboardUserName("1007"), "Fox");

    Network.Alter("/social/graph/", [](std::string& body) { body = R"({"1007": {"id": "1007"}})"; });
    load(1, board);
    EXPECT_EQ(GameEventHelper::GetEventLeaderboardUserName("1007"), "Guest");

    load(2, nullptr);
    EXPECT_TRUE(Users().GetSocialUsersEventLeaderboard().empty());
    EXPECT_FALSE(Users().AvatarEventLeaderboard.TexturePacker.Has("1007"));
}

TEST_F(SocialServicesTest, MatchIncludesFriendsAndReportsStatistics) {
    StartAsOtter();
    std::vector<std::string> changed;
    BingoService::SocialPlatform->RegisterHandler(
        1, [&](const BnSocialPlatformStatDefDto& stat, std::int64_t value) {
            changed.push_back(stat.key + " " + ToText(value));
        });
    Network.Alter<BnBatchMatchReportRequest>([](BnBatchMatchReportResponse& response) {
        BnSocialPlatformStats& stats = *response.SocialPlatformStatUpdateResponse->StatsChanged;
        stats.Ids.insert(stats.Ids.end(), {99, 1});
        stats.Values.push_back(7);
    });

    ASSERT_TRUE(BeginMatch(2));
    SocialUser fox;
    fox.FacebookUserId = BingoService::Game->Meta->Opponents.at(3);
    BingoService::Game->BingoGameCallHandler.OnBingoCallOpponent(fox);
    EXPECT_TRUE(Users().AvatarOpponent.TexturePacker.Has("1007"));
    ASSERT_TRUE(EndMatch(2));
    EXPECT_FALSE(Users().AvatarOpponent.TexturePacker.Has("1007"));
    EXPECT_THAT(changed, ElementsAre("stars 2", "hundred.wins 1"));
}

TEST_F(SocialServicesTest, ChildrenDontReachTheSocialNetwork) {
    StartAsOtter();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 2020);
    bool isAsked = false;
    Network.Alter("/social/*", [&](std::string&) { isAsked = true; });
    Restart();
    BingoService::Social->HandleOnFacebookLogin();
    BingoService::Social->SendInviteTokens({SocialUser()});
    Users().LoadCharacterAvatars();
    Users().AvatarSocial.Enqueue("1007");
    PlayFor(1);
    EXPECT_FALSE(isAsked);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    EXPECT_EQ(Users().GetSocialUsersCharacter().at(0).FacebookUserName, "Maple");
    EXPECT_TRUE(Users().AvatarSocial.TexturePacker.Has("C_3000"));
}

TEST_F(SocialServicesTest, OnlyAdultsAreOfferedToConnect) {
    Start({.Progress = 3});
    for (const int birthYear : {2020, 1990}) {
        BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, birthYear);
        Restart();
        ASSERT_TRUE(TapOn("ButtonCollection"));
        PlayFor(2);
        EXPECT_EQ(FindShownPlace(Game->Stage(), "ButtonConnect").has_value(), birthYear == 1990);
    }
    ASSERT_TRUE(TapOn("ButtonConnect") && WaitFor<PopupAccountLinkFacebook>());
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1);
}

}  // namespace
}  // namespace bingo
