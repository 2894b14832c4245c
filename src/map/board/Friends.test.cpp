// The board, the pickers and the prompts in the whole game, against the stand-in network.
#include <gmock/gmock.h>

#include "app/settings/BingoPreferences.h"
#include "main/GameTest.h"
#include "map/PopupPostGameplay.h"
#include "map/PopupPreGameplay.h"
#include "player/ServiceCoppa.h"
#include "server/social/Neighbours.h"
#include "social/SharePopups.h"
#include "social/invite/FriendPickers.h"
#include "social/invite/SocialPrompts.h"
#include "store/screen/PopupStore.h"
#include "ui/Navigation.h"

namespace bingo {
namespace {

using testing::ElementsAre;

class FriendsTest : public GameTest {
  protected:
    void StartAsOtter() {
        Start({.Progress = 3});
        Server().Identities.Link(UserId(), ExternalIdentityProvider::Facebook, "1001");
        Launch();
        ASSERT_TRUE(TapOn("StandInDialog/Otter") && ComeToRest());
    }
    static std::vector<std::string> RowsOf(const LeaderboardScreen& board) {
        std::vector<std::string> names;
        for (const LeaderboardItem* row : board.Object().FindAllBelow<LeaderboardItem>())
            if (row->Object().IsActive())
                names.push_back(row->nameLabel->Caption);
        return names;
    }
};

TEST_F(FriendsTest, HeBragsWithThePlacesOfTheBoard) {
    StartAsOtter();
    ASSERT_TRUE(PlayMatch(4, 3) && WaitFor<PopupLeaderboardBrag>());
    EXPECT_EQ(Top<PopupLeaderboardBrag>()->friendLeaderboardItem->nameLabel->Caption, "Duck")
        << "Snail has lost";
    const std::string ownPlace = Top<PopupLeaderboardBrag>()->userLeaderboardItem->Object().Name;
    ASSERT_TRUE(TapOn("ButtonBrag") && TapOn("StandInDialog/Send") && WaitFor<PopupPostGameplay>());
    const SceneObject& row = *Ref(Top<PopupPostGameplay>()->Object().FindDescendant(ownPlace));
    EXPECT_TRUE(row.Find<LeaderboardItem>()->OwnRow->IsActive());
    PlayFor(3);
    EXPECT_TRUE(Top<PopupPostGameplay>());
}

TEST_F(FriendsTest, AChildPlaysAgainstTheCharacters) {
    Launch();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 2020);
    ASSERT_TRUE(WaitForFirstBall() && EndMatch(1));
    Launch();
    ASSERT_TRUE(ComeToRest() && OpenRoom(1));
    PlayFor(1);
    const LeaderboardScreen& board = *Top<PopupPreGameplay>()->Board;
    EXPECT_EQ(RowsOf(board).size(), BingoService::SocialUser->GetSocialUsersCharacter().size() + 1);
    EXPECT_FALSE(board.ButtonInvite->IsActive() || board.PanelConnect->IsActive());
    EXPECT_EQ(Network.Count("/social/*"), 0);
}

TEST_F(FriendsTest, OnlyWhatWasSentFillsTheBar) {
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

TEST_F(FriendsTest, TheLimitAndTheResultCountOnlyWhoIsListed) {
    Start();
    std::vector<SocialUser> users;
    for (const char* name : {"Bob", "Anna", "Joanne", "Hanna"}) {
        users.emplace_back().FacebookUserName = name;
        users.back().ZeltaUserId = std::ssize(users);
    }
    std::vector<std::string> chosen;
    const auto note = [&](const SocialUserSelectResults& results) {
        for (const SocialUser& user : results.SelectedUsers)
            chosen.push_back(user.FacebookUserName);
    };
    BingoPopup::Show<PopupSocialFriendSelect>([&](auto& picker) { picker.Init(users, note, 2, 13); });
    ASSERT_TRUE(WaitFor<PopupSocialFriendSelect>() && TapOn("toggleSelectAll") && TapOn("Friend_4"));
    ASSERT_TRUE(Play("tap inputFieldSearch\ntype ANN \\n") && TapOn("Friend_2") && TapOn("Friend_3"));
    ASSERT_TRUE(TapOn("buttonContext"));
    EXPECT_THAT(chosen, ElementsAre("Anna", "Joanne"));
}

TEST_F(FriendsTest, AnInvitationIsSuggestedOnceADay) {
    StartAsOtter();
    SkipTime(std::chrono::days(1));
    Launch();
    ASSERT_TRUE(WaitFor<PopupSocialFriendInvite>() && ComeToRest());
    EXPECT_FALSE(BingoPopup::ShowPostLoadInvite());
}

TEST_F(FriendsTest, TheStoresLikeOpensThePageAndClosesTheStore) {
    Start();
    BingoService::Navigation->OpenStore(StoreGroup::Diamonds, false);
    ASSERT_TRUE(WaitFor<PopupStore>());
    PlayFor(2);
    Find("BingoStoreItemFacebookLike").SendMessage("OnButtonActivate");
    ASSERT_TRUE(PlayUntil([] { return !Top<PopupStore>(); }));
    EXPECT_EQ(Outside.Opened.size(), 1);
    EXPECT_EQ(Stored(BnItemDefId::Rewarded_Like_Facebook), 1);
}

TEST_F(FriendsTest, ALikePaysOnce) {
    Start({.Progress = 6});
    ASSERT_TRUE(PlayMatch(6, 1));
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
