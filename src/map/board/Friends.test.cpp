// The leaderboard, the friend pickers and the prompts in the whole game, with the stand-in social network.
#include <gmock/gmock.h>

#include "app/settings/BingoPreferences.h"
#include "main/GameTest.h"
#include "map/PopupPostGameplay.h"
#include "map/PopupPreGameplay.h"
#include "online/clients/StaticData.h"
#include "online/records/BnStaticData.h"
#include "online/records/Leaderboard.h"
#include "platform/scene/Template.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "server/social/Neighbours.h"
#include "social/SharePopups.h"
#include "social/account/PopupAccountLinkFacebook.h"
#include "social/account/PopupAccountProfile.h"
#include "social/invite/FriendPickers.h"
#include "social/invite/SocialPrompts.h"
#include "social/network/ServiceSocial.h"
#include "store/screen/PopupStore.h"
#include "ui/Navigation.h"
#include "ui/StandardPopups.h"

namespace bingo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class FriendsTest : public GameTest {
  protected:
    void StartAsOtter(int progress = 3) {
        Start({.Progress = progress});
        ASSERT_TRUE(RestartAs("Otter"));
    }
    static std::vector<std::string> RowsOf(const LeaderboardScreen& board) {
        std::vector<std::string> names;
        for (const LeaderboardItem* row : board.Object().FindAllBelow<LeaderboardItem>())
            if (row->Object().IsActive())
                names.push_back(row->nameLabel->Caption);
        return names;
    }
    static std::vector<std::string> PlacesOf(const LeaderboardScreen& board) {
        std::vector<std::string> places;
        for (const LeaderboardItem* row : board.Object().FindAllBelow<LeaderboardItem>())
            if (row->Object().IsActive())
                places.push_back(row->Medal->Object().IsActive() ? row->Medal->Image
                                                                 : row->positionLabel->Caption);
        return places;
    }
};

TEST_F(FriendsTest, BragAndBoardShowTheSamePlaces) {
    StartAsOtter();
    ASSERT_TRUE(PlayMatch(4, 3) && WaitFor<PopupLeaderboardBrag>());
    EXPECT_EQ(Top<PopupLeaderboardBrag>()->friendLeaderboardItem->nameLabel->Caption, "Duck")
        << "Snail has lost";
    EXPECT_TRUE(Shows("You passed Duck and 2 other friends!"));
    const std::string ownPlace = Top<PopupLeaderboardBrag>()->userLeaderboardItem->Object().Name;
    ASSERT_TRUE(TapOn("ButtonBrag") && TapOn("StandInDialog/Send") && WaitFor<PopupPostGameplay>());
    const SceneObject& row = *Ref(Top<PopupPostGameplay>()->Object().FindDescendant(ownPlace));
    EXPECT_TRUE(row.Find<LeaderboardItem>()->OwnRow->IsActive());
    EXPECT_THAT(PlacesOf(*Top<PopupPostGameplay>()->Board),
                ElementsAre("medal-1", "medal-2", "medal-3", "4th", "5th", "6th"));
    PlayFor(3);
    ASSERT_TRUE(Top<PopupPostGameplay>());
    EXPECT_EQ(row.Find<LeaderboardItem>()->nameLabel->Caption, "Me");
    EXPECT_EQ(row.Find<LeaderboardItem>()->scoreLabel->Caption,
              Top<PopupPostGameplay>()->LabelScore->Caption);

    ASSERT_TRUE(PlayMatch(4, 3) && WaitFor<PopupPostGameplay>());
    PlayFor(3);
    EXPECT_TRUE(Top<PopupPostGameplay>()) << "Duck was overtaken before";
}

TEST_F(FriendsTest, BragAppearsOnTheSocialNetworksPage) {
    StartAsOtter();
    ASSERT_TRUE(PlayMatch(4, 3) && WaitFor<PopupLeaderboardBrag>());
    const std::string score = Top<PopupLeaderboardBrag>()->userLeaderboardItem->scoreLabel->Caption;
    EXPECT_THAT(score, HasSubstr(","));
    ASSERT_TRUE(TapOn("ButtonBrag") && TapOn("StandInDialog/Send") && WaitFor<PopupPostGameplay>());
    Restart();
    EXPECT_FALSE(Game->Stage().Find("StandInDialog"));
    BingoService::Social->ShowFacebookPage();
    EXPECT_THAT(
        Server().Respond({.Url = Outside.Opened.at(0)}).Body,
        testing::AllOf(HasSubstr("Otter posts to Duck"), HasSubstr("I scored " + score + " in level 4")));
}

TEST_F(FriendsTest, BoardShowsFriendsOnceConnected) {
    Start({.Progress = 3});
    ASSERT_TRUE(OpenRoom(3) && TapOn("PanelConnect/ButtonConnect"));
    ASSERT_TRUE(TapOn("Popup_AccountLinkFacebook/ButtonConnect") && TapOn("StandInDialog/Otter"));
    ASSERT_TRUE(WaitFor<PopupAccountProfile>() && TapOn("ButtonClose") && WaitFor<PopupPreGameplay>());
    PlayFor(1);
    EXPECT_THAT(RowsOf(*Top<PopupPreGameplay>()->Board), testing::Contains("Fox"));
}

TEST_F(FriendsTest, FailedOrLateBoardShowsNothing) {
    StartAsOtter();
    Network.Refuse("/maps/*");
    ASSERT_TRUE(OpenRoom(4));
    PlayFor(1);
    ASSERT_TRUE(Top<PopupPreGameplay>());
    EXPECT_THAT(RowsOf(*Top<PopupPreGameplay>()->Board), testing::IsEmpty());
    ASSERT_TRUE(ComeToRest());

    Network.Delay("/maps/3/*", 8);
    Network.Refuse("/maps/2/*");
    ASSERT_TRUE(OpenRoom(3) && ComeToRest() && OpenRoom(2));
    PlayFor(10);
    EXPECT_THAT(RowsOf(*Top<PopupPreGameplay>()->Board), testing::IsEmpty());
    ASSERT_TRUE(ComeToRest());

    Network.Delay("/maps/*", 8);
    ASSERT_TRUE(PlayMatch(4, 3) && WaitFor<PopupPostGameplay>());
    Top<PopupPostGameplay>()->OnBack();
    EXPECT_FALSE(PlayUntil([] { return Top<PopupLeaderboardBrag>(); }, 12));
}

TEST_F(FriendsTest, DamagedPicturesKeepTheBoard) {
    StartAsOtter();
    Network.Alter("/social/pictures/*", [](std::string& body) { body.resize(100); }).Times = 2;
    Network.Alter("/social/pictures/*", [](std::string& body) { body.append(20'000'000, 'x'); });
    Network.Alter("/social/graph/me/invitable_friends", [](std::string&) {});
    Network.Alter("/social/graph/me/invitable_friends", [](std::string& body) { body = "<html>"; });
    Restart();
    ASSERT_TRUE(OpenRoom(4) && TapOn("ButtonInvite") && WaitFor<PopupError>());
    PressBack();
    PlayFor(2);
    EXPECT_THAT(RowsOf(*Top<PopupPreGameplay>()->Board), testing::SizeIs(5));
    EXPECT_TRUE(TapOn("ButtonInvite") && WaitFor<PopupSocialFriendInvite>());
}

TEST_F(FriendsTest, SaysThatNobodyIsLeftToInvite) {
    StartAsOtter();
    Network.Alter("/social/graph/me/invitable_friends", [](std::string& body) { body = R"({"data": []})"; });
    Restart();
    ASSERT_TRUE(OpenRoom(4) && TapOn("ButtonInvite") && WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows("nobody left to invite"));
}

TEST_F(FriendsTest, ShowsScoresBeyondTheIntegerRange) {
    StartAsOtter();
    Network.Alter("/maps/*", [](std::string& body) {
        auto response = FromJson<LeaderboardsByMapResponse>(body);
        for (float sign = 1; LeaderboardEntry & entry : response.leaderboards.at(0).entries)
            entry.statValue = (sign = -sign) * 3e38F;
        body = ToJson(response);
    });
    ASSERT_TRUE(OpenRoom(1));
    PlayFor(1);
    EXPECT_GT(RowsOf(*Top<PopupPreGameplay>()->Board).size(), 1u);
}

TEST_F(FriendsTest, NamesHaveOnlyCharactersThatAFontHas) {
    Start();
    for (const auto& [name, shown] :
         {std::pair("Ana \U0010FFFD", "Ana"), {"\U0010FFFD", "Guest"}, {" ", "Guest"}, {"\u200B", "Guest"}})
        EXPECT_EQ(NameOrGuest(Text(name)), shown);
}

TEST_F(FriendsTest, UnknownFriendAppearsAsAGuest) {
    Start();
    BingoPopup::Show<PopupLeaderboardBrag>([](auto& popup) { popup.Init({.FriendsOutRanked = 1}); });
    EXPECT_EQ(Top<PopupLeaderboardBrag>()->friendLeaderboardItem->nameLabel->Caption, NameOrGuest(nullptr));
    ASSERT_TRUE(TapOn("ButtonBrag") && PlayUntil([] { return !Top<Popup>(); }));
    EXPECT_EQ(Network.Count("/social/recipients"), 0);
}

TEST_F(FriendsTest, SuggestsInvitationsAfterRoomAndStore) {
    StartAsOtter(12);
    Give({{BnItemDefId::SPIN, 0}});
    ASSERT_TRUE(PlayMatch(13, 0));  // a defeat overtakes no friend
    ASSERT_TRUE(Play("until toggleSelectAll ButtonRescue ButtonContinue ButtonOk ButtonClose"));
    ASSERT_TRUE(Top<PopupSocialFriendInvite>() && ComeToRest());

    BingoService::Navigation->OpenStore(StoreGroup::Diamonds, /*fromInsufficientFunds=*/true);
    EXPECT_TRUE(WaitFor<PopupStore>() && TapOn("ButtonClose") && WaitFor<PopupSocialFriendInvite>());
}

TEST_F(FriendsTest, StoreTileOffersToConnect) {
    Start();
    BingoService::Navigation->OpenStore(StoreGroup::Diamonds, false);
    PlayFor(2);
    Find("BingoStoreItemFacebookConnect").SendMessage("OnButtonActivate");
    ASSERT_TRUE(TapOn("Popup_AccountLinkFacebook/ButtonConnect") && TapOn("StandInDialog/Otter"));
    ASSERT_TRUE(PlayUntil([&] { return Owned(BnItemDefId::Rewarded_Link_Facebook) == 1; }) && ComeToRest());
}

TEST_F(FriendsTest, PostShowsSuccessAndCloses) {
    Start();
    PopupFacebookPost& post = PopupFacebookPost::Create();
    PlayFor(3);
    EXPECT_TRUE(post.IsOnTop() && post.waitingState->IsActive() && !post.successState->IsActive());
    post.ShowSuccess();
    PlayFor(0.8);
    EXPECT_TRUE(post.IsOnTop() && !post.waitingState->IsActive() && post.successState->IsActive());
    PlayFor(0.4);
    EXPECT_FALSE(post.IsPushed());
}

TEST_F(FriendsTest, SingleFacesShowTheirFriend) {
    StartAsOtter();
    SceneObject& part = Template("Faces.xml", R"(<Object>
        <Object Name="One" With="FriendSelectController"><Use Template="Parts/Face"/></Object>
        <Object Name="Frame">
          <Texture Name="Holder" With="AvatarHolder">
            <Label Name="bingoOrderNum"/><Label Name="bingoOrderSuffix"/>
          </Texture>
        </Object></Object>)")
                            .Instantiate(Game->Stage().Root);
    const SocialUser fox = BingoService::SocialUser->GetSocialUsersVerified().at(3);
    FriendSelectController& one = *part.FindBelow<FriendSelectController>();
    one.SetAvatar(&fox);

    SceneObject& face = *part.FindDescendant("Holder");
    AvatarHolder& holder = *face.Find<AvatarHolder>();
    EXPECT_FALSE(face.Parent()->IsActive());
    holder.ShowAvatar(fox, 12);
    PlayFor(1);
    EXPECT_EQ(face.Alpha, 1);
    EXPECT_EQ(face.Find<Texture>()->Uv.X, one.Face->ImageAvatar->Uv.X);
    EXPECT_EQ(holder.bingoOrderSuffix->Caption, "th");
    EXPECT_EQ(holder.bingoOrderSuffix->Object().Position.X, -13);
    holder.OnAvatarDisappear();
    EXPECT_FALSE(face.Parent()->IsActive());
}

TEST_F(FriendsTest, GuestAndStrangerLookDifferent) {
    Start();
    SceneObject& part =
        Template("Face.xml", R"(<Use Template="Parts/Face"/>)").Instantiate(Game->Stage().Root);
    AvatarModule& face = *part.Find<AvatarModule>();
    face.SetUser(nullptr);
    const float stranger = face.ImageAvatar->Uv.X;
    face.SetUser(&*BingoService::User);
    EXPECT_NE(face.ImageAvatar->Uv.X, stranger);
}

TEST_F(FriendsTest, ChildrenAreRankedAmongCharacters) {
    Launch();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 2020);
    ASSERT_TRUE(WaitForFirstBall() && EndMatch(3));
    Launch();
    ASSERT_TRUE(ComeToRest() && OpenRoom(1));
    PlayFor(1);
    const LeaderboardScreen& board = *Top<PopupPreGameplay>()->Board;
    EXPECT_THAT(RowsOf(board), ElementsAre("Maple", "Sorrel", "Guest", "Puddle", "Bramble", "Crumb"));
    EXPECT_FALSE(board.ButtonInvite->IsActive() || board.PanelConnect->IsActive());
    EXPECT_EQ(Network.Count("/social/*"), 0);

    ASSERT_TRUE(ComeToRest());
    BingoService::Navigation->SetLocale("fr-CA");
    ASSERT_TRUE(ComeToRest() && OpenRoom(1));
    PlayFor(1);
    EXPECT_THAT(RowsOf(board), testing::Contains("Érable"));
}

TEST_F(FriendsTest, WithoutThresholdsNoCharactersAreRanked) {
    Launch();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 2020);
    ASSERT_TRUE(WaitForFirstBall() && EndMatch(1));
    Launch();
    ASSERT_TRUE(ComeToRest());
    const auto data =
        std::make_shared<BnStaticDataDto>(*Server().Ask(BnStaticDataRequest(), {UserId()}).StaticData);
    for (BnRoomTuningDto& tuning : data->bnRoomTuning)
        tuning.starThresholds = "[]";
    BingoService::Data->Update(data);
    ASSERT_TRUE(OpenRoom(1));
    PlayFor(1);
    EXPECT_EQ(RowsOf(*Top<PopupPreGameplay>()->Board).size(), 1) << "only the player";
}

TEST_F(FriendsTest, OverlappingInvitationsCountSeparately) {
    StartAsOtter();
    ServiceSocial& social = *BingoService::Social;
    const std::vector<SocialUser> invitable = BingoService::SocialUser->GetSocialUsersInvitable();
    Network.Delay("/social/requests", 3);
    social.SendInviteTokens({invitable.at(0)});
    ASSERT_TRUE(TapOn("StandInDialog/Send"));
    social.SendInviteTokens({invitable.at(1), invitable.at(2)});
    EXPECT_TRUE(social.SentInviteSocialIds.empty());
    PlayFor(4);
    ASSERT_TRUE(TapOn("StandInDialog/Cancel") && ComeToRest());
    EXPECT_THAT(social.SentInviteSocialIds, ElementsAre(invitable[0].FacebookUserId));
}

TEST_F(FriendsTest, OnlySentInvitationsFillTheBar) {
    StartAsOtter();
    ASSERT_TRUE(OpenRoom(4) && TapOn("ButtonInvite") && WaitFor<PopupSocialFriendInvite>());
    ASSERT_TRUE(TapOn("buttonContext") && TapOn("StandInDialog/Cancel") &&
                WaitFor<PopupSocialFriendInvite>());
    EXPECT_TRUE(Shows("0/13"));
    ASSERT_TRUE(TapOn("Friend_1") && TapOn("buttonContext") && TapOn("StandInDialog/Send") &&
                WaitFor<PopupSocialFriendInvite>());
    EXPECT_TRUE(Shows("12/13"));
    ASSERT_TRUE(TapOn("buttonContext") && TapOn("StandInDialog/Send") && TapOn("ButtonOk") &&
                WaitFor<PopupSocialFriendInvite>());
    EXPECT_TRUE(Shows("invited all"));
    EXPECT_EQ(Stored(BnItemDefId::Rewarded_Invite_All), 1);
}

TEST_F(FriendsTest, LimitAndResultIgnoreHiddenFriends) {
    Start();
    std::vector<SocialUser> users;
    for (const char* name : {"Bob", "Anna", "Joanne", "Hanna"}) {
        users.emplace_back().FacebookUserName = name;
        users.back().ZeltaUserId = std::ssize(users);
    }
    for (const bool endsSearch : {false, true}) {
        std::vector<std::string> chosen;
        const auto note = [&](const SocialUserSelectResults& results) {
            for (const SocialUser& user : results.SelectedUsers)
                chosen.push_back(user.FacebookUserName);
        };
        BingoPopup::Show<PopupSocialFriendSelect>([&](auto& picker) { picker.Init(users, note, 2, 13); });
        ASSERT_TRUE(WaitFor<PopupSocialFriendSelect>() && TapOn("toggleSelectAll") && TapOn("Friend_4"));
        ASSERT_TRUE(Play("tap inputFieldSearch\ntype zoe\\n") && Shows("Nobody by that name"));
        TextInput& search = *Find("inputFieldSearch").Find<TextInput>();
        search.SetValue("");
        ASSERT_TRUE(Play("tap inputFieldSearch\ntype ANN \\n") && TapOn("Friend_2") && TapOn("Friend_3"));
        if (endsSearch) {
            search.SetValue("");
            ASSERT_TRUE(Play("tap inputFieldSearch\ntype \\n"));
        }
        ASSERT_TRUE(TapOn("buttonContext") && ComeToRest());
        EXPECT_THAT(chosen, ElementsAre("Anna", "Joanne")) << endsSearch;
    }
}

TEST_F(FriendsTest, SuggestsInvitationsOnceADay) {
    Settings.Config["Social_PostLoadInviteMax"] = "1";
    StartAsOtter();
    SkipTime(std::chrono::days(1));
    Launch();
    ASSERT_TRUE(WaitFor<PopupSocialFriendInvite>() && ComeToRest());
    EXPECT_FALSE(BingoPopup::ShowPostLoadInvite());
}

TEST_F(FriendsTest, LikingInTheStoreOpensThePage) {
    Start();
    BingoService::Navigation->OpenStore(StoreGroup::Diamonds, false);
    ASSERT_TRUE(WaitFor<PopupStore>());
    PlayFor(2);
    Find("BingoStoreItemFacebookLike").SendMessage("OnButtonActivate");
    ASSERT_TRUE(PlayUntil([] { return !Top<PopupStore>(); }));
    EXPECT_EQ(Outside.Opened.size(), 1);
    EXPECT_EQ(Stored(BnItemDefId::Rewarded_Like_Facebook), 1);
}

TEST_F(FriendsTest, RewardWithoutOutputFails) {
    Start();
    Network.Alter<RunItemTxRequest>(
        [](ItemTxResponse& response) { response.txOutput->txInstanceOutputs.clear(); });
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonLike") && WaitFor<PopupSocialLike>());
    ASSERT_TRUE(TapOn("ButtonLike") && TapOn("ButtonOk") && WaitFor<PopupSocialLike>());
    PlayFor(4);
    EXPECT_TRUE(Outside.Opened.empty());
}

TEST_F(FriendsTest, ALikePaysOnce) {
    Start({.Progress = 10, .Items = {{BnItemDefId::SPIN, 0}}});
    ASSERT_TRUE(PlayMatch(11, 1));
    ASSERT_TRUE(Play("until ButtonLike ButtonRescue ButtonContinue ButtonNext ButtonClose"));
    ASSERT_TRUE(TapOn("ButtonLike") && PlayUntil([&] { return Outside.Opened.size() == 1; }));
    ASSERT_TRUE(TapOn("ButtonLike"));
    EXPECT_EQ(Outside.Opened.size(), 2);
    EXPECT_EQ(Stored(BnItemDefId::Rewarded_Like_Facebook), 1);

    Settings.Config["Social_LikePromptRooms"] = R"("[6")";
    EXPECT_FALSE(BingoPopup::ShowPostGameplayLike());
}

}  // namespace
}  // namespace bingo
