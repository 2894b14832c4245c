#include <gmock/gmock.h>

#include "app/WorldStateKeys.h"
#include "app/settings/BingoPreferences.h"
#include "foundation/saving/Files.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "map/PopupPostGameplay.h"
#include "online/records/BnStart.h"
#include "player/BingoOnlineManager.h"
#include "player/CharacterTeam.h"
#include "player/ClientManager.h"
#include "player/IBingoInventory.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "server/AllServices.h"
#include "server/social/Neighbours.h"
#include "social/account/EmailPopups.h"
#include "social/account/PopupAccountLinkFacebook.h"
#include "social/account/PopupAccountProfile.h"
#include "social/account/RedeemPopups.h"
#include "social/people/ServiceSocialUser.h"
#include "ui/BingoPopup.h"
#include "ui/Navigation.h"

namespace bingo {

using testing::IsEmpty;

class AccountPopupTest : public GameTest {
  protected:
    static constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY;
    static inline const ExternalAuthentication Mail{"Email", "otter@example.com", "secret#1"};

    // Made on another device, with 777 diamonds and no link reward to come.
    std::int64_t MakeOtherAccount(const ExternalAuthentication& identity) {
        const std::int64_t userId = Server().Ask(CreateUserRequest{"Other", {identity}}).user->zarnUserId;
        Server().Ask(BnRewardLinkRequest{identity.provider}, {userId});
        Server().Items.SetQuantity(userId, Diamonds, 777);
        return userId;
    }
    ExternalAuthentication Otter() {
        const auto token = SignIn(Server(), "Otter");
        return {"Facebook", token.UserId, token.TokenString};
    }
    Result Submit(const std::string& address, const std::string& password) {
        if (Result isThere = WaitFor<EmailForm>(); !isThere)
            return isThere;
        Top<EmailForm>()->LabelEmail->SetValue("");
        Top<EmailForm>()->LabelPassword->SetValue("");
        return Play("wait LabelEmail\ntap LabelEmail\ntype " + address + "\\n\ntype " + password + "\\n");
    }
    Result IsTold(const std::string& text) {  // and he closes it
        Result isShown = PlayUntil([&] { return Top<AnsweringPopup>() && IsTextShown(Game->Stage(), text); });
        if (isShown)
            Top<Popup>()->OnBack();
        return isShown;
    }
    Result Connect() {
        BingoPopup::Show<PopupAccountLinkFacebook>();
        const bool isLoggedIn = BingoService::LumoSocial->IsLoggedIn(WrapperType::Facebook);
        const Result isTapped = TapOn("Popup_AccountLinkFacebook/ButtonConnect");
        return !isTapped || isLoggedIn ? isTapped : TapOn("StandInDialog/Otter");
    }
    static bool IsLinked() { return BingoService::ClientManager->IsLinkedWithWrapper(WrapperType::Facebook); }
    Result ArrivesAs(std::int64_t userId) {
        const Result isIn = PlayUntil([&] { return BingoService::User->GetZeltaUserId() == userId; });
        return isIn ? WaitForMap() : isIn;
    }
};

TEST_F(AccountPopupTest, AGuestKeepsHisGardenUnderAnAddress) {
    Start();
    const std::int64_t before = Owned(Diamonds);
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonAccountLogin"));
    ASSERT_TRUE(Submit("otter", "secret#1") && IsTold("doesn't look like"));
    ASSERT_TRUE(Submit("Otter@Example.com ", "secret!1") && IsTold("A password has"));
    EXPECT_EQ(Top<EmailForm>()->LabelEmail->GetValue(), "otter@example.com");
    EXPECT_EQ(Network.Count("/users/me/link"), 0);

    Network.LoseRequest("/users/me/link").Times = NetworkTest::Always;
    ASSERT_TRUE(Submit(Mail.id, Mail.token) && IsTold(""));
    Network.Mend();
    ASSERT_TRUE(Submit(Mail.id, Mail.token) && WaitFor<PopupAccountProfile>());
    ASSERT_TRUE(TapOn("ButtonName") && IsTold("could not be changed"));
    ASSERT_TRUE(Play("wait InputDisplayName\ntap InputDisplayName\ntype Otto \\n") && IsTold("fine name"));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    EXPECT_EQ(BingoService::ClientManager->LoginUserDisplayName(), "Otto");
    EXPECT_EQ(Owned(Diamonds), before + 25);

    EXPECT_THAT(testing::PrintToString(Logged.Texts), Not(testing::HasSubstr(Mail.token)));
    for (const auto& file : std::filesystem::recursive_directory_iterator(Data.Path()))
        EXPECT_TRUE(!file.is_regular_file() || ReadFile(file)->find(Mail.token) == std::string::npos) << file;
}

TEST_F(AccountPopupTest, ASwitchFromUnderTheResultLeavesNothingOfTheOldAccount) {
    Settings.Config["Social_PostLoadInviteMax"] = "0";
    Start({.Progress = 6});
    const std::int64_t other = MakeOtherAccount(Otter());
    ASSERT_TRUE(PlayMatch(7, 3) && WaitFor<PopupPostGameplay>());
    ASSERT_TRUE(Connect() && WaitFor<PopupConfirm>());

    // Neither a change that was never sent nor a late answer may reach the new one.
    BingoService::Inventory->AddQuantity(Diamonds, -5);
    Network.Delay("/bn/sync", 5);
    BingoService::Online->SyncUserState();
    ASSERT_TRUE(TapOn("Button2") && ArrivesAs(other));
    PlayFor(10);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0) << Look(Game->Stage());
    EXPECT_EQ(BingoService::User->GetProgress(), 0);
    EXPECT_EQ(BingoService::WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0), 0);
    EXPECT_THAT(BingoService::CharacterTeam->GetSelected(), IsEmpty());
    EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
    EXPECT_GE(Owned(Diamonds), 777);

    ASSERT_TRUE(PlayMatch(1, 1));
    Restart();
    EXPECT_EQ(UserId(), other);
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(AccountPopupTest, ASwitchFromUnderARoomOrTheCollectionLeavesNoFriends) {
    Settings.Config["Social_PostLoadInviteMax"] = "0";
    Start({.Progress = 6});
    const std::int64_t own = UserId();
    const std::int64_t other = MakeOtherAccount(Mail);
    ASSERT_TRUE(Connect() && WaitFor<PopupAccountProfile>() && ComeToRest());
    ASSERT_THAT(BingoService::SocialUser->GetSocialUsersVerified(), Not(IsEmpty()));

    ASSERT_TRUE(OpenRoom(7) && TapOn("buttonGift"));
    BingoPopup::Show<PopupAccountLogin>();
    ASSERT_TRUE(Submit(Mail.id, Mail.token) && ArrivesAs(other));
    PlayFor(3);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0) << Look(Game->Stage());
    EXPECT_FALSE(IsLinked());
    EXPECT_THAT(BingoService::SocialUser->GetSocialUsersVerified(), IsEmpty());
    EXPECT_EQ(BingoService::SocialUser->GetPersistentVerifiedUserCount(), 0);
    EXPECT_EQ(Network.Count("/SendCollectIgnoreGifts"), 0) << "that gift was the old account's";

    BingoService::Navigation->OpenCollection();
    PlayFor(2);
    ASSERT_TRUE(Connect() && WaitFor<PopupConfirm>() && TapOn("Button2") && ArrivesAs(own) && ComeToRest());
    EXPECT_EQ(BingoService::User->GetProgress(), 6);
    EXPECT_THAT(BingoService::SocialUser->GetSocialUsersVerified(), Not(IsEmpty()));
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(AccountPopupTest, ASwitchInAMatchEndsIt) {
    Start();
    const std::int64_t other = MakeOtherAccount(Mail);
    ASSERT_TRUE(BeginMatch(1));
    BingoService::Navigation->OpenStore(StoreGroup::Diamonds, false);
    BingoPopup::Show<PopupAccountCreate>();
    ASSERT_TRUE(Submit(Mail.id, Mail.token) && TapOn("Button2") && ArrivesAs(other));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    EXPECT_TRUE(PlayMatch(1, 1));
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(AccountPopupTest, HeMayCloseTheConflictOrMoveTheLinkAndThenUndoIt) {
    Start();
    const std::int64_t own = UserId();
    MakeOtherAccount(Otter());
    ASSERT_TRUE(Connect() && TapOn("Popup_Confirm/ButtonClose") && ComeToRest());
    EXPECT_FALSE(IsLinked());

    ASSERT_TRUE(Connect() && TapOn("Button1") && WaitFor<PopupAccountProfile>() && ComeToRest());
    EXPECT_TRUE(IsLinked());
    EXPECT_EQ(UserId(), own);
    EXPECT_THAT(BingoService::SocialUser->GetSocialUsersVerified(), Not(IsEmpty()));

    Network.Alter<UnlinkExternalIdentityRequest>([](UnlinkExternalIdentityResponse& answer) { answer = {}; });
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonFacebookUnlink") && TapOn("Button2") &&
                IsTold("trouble"));
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonFacebookUnlink") && TapOn("Button2") &&
                IsTold("no longer"));
    EXPECT_THAT(BingoService::SocialUser->GetSocialUsersVerified(), IsEmpty());
    Restart();
    EXPECT_FALSE(IsLinked());
}

TEST_F(AccountPopupTest, AFailedLinkEndsOnAScreenThatHeCanLeave) {
    Start();
    BingoPopup::Show<PopupAccountLinkFacebook>();
    ASSERT_TRUE(TapOn("ButtonConnect") && TapOn("StandInDialog/Cancel") && IsTold("failed to login"));
    ASSERT_TRUE(ComeToRest());
    Network.Alter<LinkExternalIdentityRequest>([](LinkExternalIdentityResponse& answer) { answer = {}; });
    ASSERT_TRUE(Connect() && IsTold("trouble"));
    Network.LoseRequest("*").Times = NetworkTest::Always;
    ASSERT_TRUE(Connect() && IsTold("") && ComeToRest());
    EXPECT_TRUE(TapOn("ButtonOptions"));
}

TEST_F(AccountPopupTest, ANewDeviceSignsInFromTheSplash) {
    const std::int64_t other = MakeOtherAccount(Mail);
    Launch();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 1990);
    ASSERT_TRUE(TapOn("ButtonLoginEmail") && Submit(Mail.id, "guessed1") && IsTold("is not right"));
    ASSERT_TRUE(TapOn("ButtonForgotten") && TapOn("Button2") && IsTold("outbox"));
    ASSERT_TRUE(TapOn("ButtonLoginEmail") && Submit(Mail.id, Mail.token) && WaitForFirstBall());
    EXPECT_EQ(UserId(), other);
    EXPECT_EQ(Network.Count("/users"), 0);
}

TEST_F(AccountPopupTest, ANewDeviceFindsTheAccountOfHisSeat) {
    const std::int64_t other = MakeOtherAccount(Otter());
    Launch();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 1990);
    ASSERT_TRUE(TapOn("ButtonLoginFacebook") && TapOn("StandInDialog/Otter") && WaitForFirstBall());
    EXPECT_EQ(UserId(), other);
    EXPECT_THAT(BingoService::SocialUser->GetSocialUsersVerified(), Not(IsEmpty()));
}

TEST_F(AccountPopupTest, ACodePaysOrSaysWhyNot) {
    Start();
    const std::int64_t before = Owned(Diamonds);
    const auto redeem = [this](const std::string& code) {
        if (!Top<PopupRedeemCode>())
            BingoPopup::Show<PopupRedeemCode>();
        Top<PopupRedeemCode>()->CodeInput->SetValue(code);
        return TapOn("ButtonRedeem");
    };
    ASSERT_TRUE(redeem("hellobingonight") && WaitFor<PopupRedeemSuccess>());
    EXPECT_TRUE(Shows("Diamonds x20"));
    EXPECT_EQ(Owned(Diamonds), before + 20);
    EXPECT_TRUE(redeem("HELLO-BINGO-NIGHT") && IsTold("used already"));
    EXPECT_TRUE(redeem("EARLY-BIRDS-FEAST") && IsTold("run out"));
    EXPECT_TRUE(redeem("") && IsTold("don't know this code"));
    Network.Refuse("/redeemproductkey/*");
    EXPECT_TRUE(redeem("SWEET-TREAT-TIMES") && IsTold("trouble"));
    EXPECT_TRUE(TapOn("ButtonRedeem") && WaitFor<PopupRedeemSuccess>());
}

TEST(PopupRedeemCode, GroupsACodeByWhereItWasTyped) {
    const std::pair<const char*, const char*> codes[] = {{"hello-bingo-night", "HELLO-BINGO-NIGHT"},
                                                         {"hellobingonight", "HELLO-BINGON-IGHT"},
                                                         {"abcdefghijklmnopqrstu", "ABCDE-FGHIJK-LMNOPQ"},
                                                         {"é/. a1", "A-1"},
                                                         {"", ""}};
    for (const auto& [typed, code] : codes)
        EXPECT_EQ(PopupRedeemCode::FormatCode(typed), code);
}

}  // namespace bingo
