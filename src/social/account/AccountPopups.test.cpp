#include <gmock/gmock.h>

#include "app/WorldStateKeys.h"
#include "app/settings/BingoPreferences.h"
#include "collection/CharacterProgress.h"
#include "foundation/saving/Files.h"
#include "gameevent/ServiceGameEvent.h"
#include "gifting/service/ServiceGifting.h"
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
#include "rewards/bank/ServiceBankedReward.h"
#include "rewards/challenge/ChallengeManager.h"
#include "rewards/streak/DailyRewardsController.h"
#include "server/AllServices.h"
#include "server/gifts/Mailboxes.h"
#include "server/social/Neighbours.h"
#include "social/account/BingoSocialAccountLink.h"
#include "social/account/EmailPopups.h"
#include "social/account/PopupAccountLinkFacebook.h"
#include "social/account/PopupAccountProfile.h"
#include "social/account/RedeemPopups.h"
#include "social/network/ServiceSocial.h"
#include "social/people/ServiceSocialUser.h"
#include "store/offers/PurchaseOfferManager.h"
#include "store/purchase/IapManager.h"
#include "store/purchase/ServicePurchasing.h"
#include "store/screen/PurchaseResultPopups.h"
#include "ui/BingoPopup.h"
#include "ui/Navigation.h"
#include "ui/PopupSystem.h"

namespace bingo {

using testing::IsEmpty;

class AccountPopupTest : public GameTest {
  protected:
    static constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY;
    static inline const ExternalAuthentication Mail{"Email", "otter@example.com", "secret#1"};

    // Creates an account as if on another device, with 777 diamonds and the reward for linking claimed.
    std::int64_t MakeOtherAccount(const ExternalAuthentication& identity) {
        const std::int64_t userId = Server().Ask(CreateUserRequest{"Other", {identity}}).user->zarnUserId;
        Server().Ask(BnRewardLinkRequest{identity.provider}, {userId});
        Server().Items.SetQuantity(userId, Diamonds, 777);
        return userId;
    }
    ExternalAuthentication Otter() {
        const auto token = LogInAs(Server(), "Otter");
        return {"Facebook", token.UserId, token.TokenString};
    }
    Result Submit(const std::string& address, const std::string& password) {
        if (Result isThere = WaitFor<EmailForm>(); !isThere)
            return isThere;
        Top<EmailForm>()->LabelEmail->SetValue("");
        Top<EmailForm>()->LabelPassword->SetValue("");
        return Play("wait LabelEmail\ntap LabelEmail\ntype " + address + "\\n\ntype " + password + "\\n");
    }
    Result CloseMessage(const std::string& text) {  // waits for a popup with this text, and closes it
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
    // Switches accounts from any screen, and waits for the map.
    Result SwitchTo(std::int64_t userId, const ExternalAuthentication& mail = Mail) {
        BingoSocialAccountLink{WrapperType::QuillmereSocial, mail.id, mail.token}.SwitchAccount();
        return ArrivesAs(userId);
    }
};

TEST_F(AccountPopupTest, SavesAGuestsProgressUnderAnAddress) {
    Start();
    const std::int64_t before = Owned(Diamonds);
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonAccountLogin"));
    ASSERT_TRUE(Submit("otter", "secret#1") && CloseMessage("doesn't look like"));
    ASSERT_TRUE(Submit("Otter@Example.com ", "secret!1") && CloseMessage("A password has"));
    EXPECT_EQ(Top<EmailForm>()->LabelEmail->GetValue(), "otter@example.com");
    EXPECT_EQ(Network.Count("/users/me/link"), 0);

    Network.LoseRequest("/users/me/link").Times = NetworkTest::Always;
    ASSERT_TRUE(Submit(Mail.id, Mail.token) && CloseMessage(""));
    Network.Mend();
    ASSERT_TRUE(Submit(Mail.id, Mail.token) && WaitFor<PopupAccountProfile>());
    ASSERT_TRUE(TapOn("ButtonName") && CloseMessage("could not be changed"));
    Network.LoseRequest("/users/me").Times = NetworkTest::Always;
    ASSERT_TRUE(TapOn("ButtonName") && CloseMessage("trouble connecting"));
    Network.Mend();
    ASSERT_TRUE(Play("wait InputDisplayName\ntap InputDisplayName\ntype Otto \\n") &&
                CloseMessage("fine name"));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    EXPECT_EQ(BingoService::ClientManager->LoginUserDisplayName(), "Otto");
    EXPECT_EQ(Owned(Diamonds), before + 25);

    EXPECT_THAT(testing::PrintToString(Logged.Texts), Not(testing::HasSubstr(Mail.token)));
    for (const auto& file : std::filesystem::recursive_directory_iterator(Data.Path()))
        EXPECT_TRUE(!file.is_regular_file() || ReadFile(file)->find(Mail.token) == std::string::npos) << file;
}

TEST_F(AccountPopupTest, AsksBeforeReplacingAnAddressOrPassword) {
    Start();
    const ExternalAuthentication typo{"Email", "oter@example.com", "secret#1"};
    const auto open = [this] { return TapOn("ButtonOptions") && TapOn("ButtonAccountLogin"); };
    const auto canLogIn = [this](const ExternalAuthentication& mail) {
        return Server().Ask(LoginUserRequest{.email = mail.id, .password = mail.token}).result == "Success";
    };
    ASSERT_TRUE(open() && Submit(Mail.id, Mail.token) && WaitFor<PopupAccountProfile>() && ComeToRest());

    ASSERT_TRUE(open() && WaitFor<EmailForm>());
    EXPECT_TRUE(Shows("saved under") && Shows(Mail.id));
    EXPECT_EQ(Top<EmailForm>()->LabelEmail->GetValue() + Top<EmailForm>()->LabelPassword->GetValue(), "");
    ASSERT_TRUE(Submit(typo.id, typo.token) && WaitFor<PopupConfirm>());
    EXPECT_TRUE(Shows(Mail.id) && Shows(typo.id));
    ASSERT_TRUE(TapOn("Button1"));
    EXPECT_TRUE(canLogIn(Mail) && !canLogIn(typo));

    ASSERT_TRUE(Submit(Mail.id, "secret#2") && WaitFor<PopupConfirm>());
    EXPECT_TRUE(Shows("replace the old one"));
    ASSERT_TRUE(TapOn("Button2") && CloseMessage("safe now"));
    EXPECT_TRUE(canLogIn({"Email", Mail.id, "secret#2"}) && !canLogIn(Mail));
}

TEST_F(AccountPopupTest, AsksBeforeReplacingAnAddressFromAnotherDevice) {
    Start();
    Server().Ask(LinkExternalIdentityRequest{.extIdentities = {Mail}}, {UserId()});
    Network.Delay("/users/me", 20);
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonAccountLogin"));
    ASSERT_TRUE(Submit("new@example.com", "secret#2") && WaitFor<PopupConfirm>());
    EXPECT_TRUE(Shows(Mail.id));
}

TEST_F(AccountPopupTest, KeepsTwoPlayersOnOneDeviceApart) {
    Start({.Progress = 3});
    const std::int64_t anna = UserId();
    const ExternalAuthentication annasMail{"Email", "anna@example.com", "secret#2"};
    Server().Ask(LinkExternalIdentityRequest{.extIdentities = {annasMail}}, {anna});
    const std::int64_t berta = MakeOtherAccount(Mail);
    const auto networkKnows = [] { return BingoService::LumoSocial->IsLoggedIn(WrapperType::Facebook); };
    const auto finishChallenge = [] {
        ChallengeManager& challenge = *BingoService::ChallengeManager;
        for (const BnRequirementDto& asked : challenge.GetTarget())
            challenge.AddToTracker(asked.Type, asked.Quantity);
        return challenge.State() == DailyChallengeState::COMPLETE;
    };

    // Anna is linked with Otter's profile, with or without an unlink at the end. Berta isn't.
    for (const bool unlinks : {true, false}) {
        ASSERT_TRUE(Connect() && ComeToRest());
        ASSERT_TRUE(finishChallenge());
        if (unlinks)
            ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonFacebookUnlink") && TapOn("Button2") &&
                        CloseMessage("no longer") && ComeToRest());
        EXPECT_EQ(networkKnows(), !unlinks);

        ASSERT_TRUE(SwitchTo(berta) && ComeToRest());
        EXPECT_FALSE(networkKnows());
        EXPECT_EQ(BingoService::ChallengeManager->State(), DailyChallengeState::INCOMPLETE);
        BingoService::ChallengeManager->AddToTracker(BingoService::ChallengeManager->GetTarget().at(0).Type,
                                                     1);
        PlayFor(1);
        Restart();
        EXPECT_EQ(UserId(), berta);
        EXPECT_FALSE(IsLinked() || networkKnows());

        ASSERT_TRUE(SwitchTo(anna, annasMail));
        ASSERT_TRUE(unlinks || TapOn("StandInDialog/Cancel"));
        ASSERT_TRUE(ComeToRest());
        EXPECT_EQ(BingoService::User->GetProgress(), 3);
        EXPECT_EQ(BingoService::ChallengeManager->State(), DailyChallengeState::COMPLETE);
    }
}

TEST_F(AccountPopupTest, RetriesTheRewardForLinking) {
    Start();
    const std::int64_t before = Owned(Diamonds);
    Network.Refuse("/bnstart/linkreward").Times = 2;
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonAccountLogin") && Submit(Mail.id, Mail.token));
    ASSERT_TRUE(WaitFor<PopupAccountProfile>() && ComeToRest());
    Restart();
    PlayFor(1);
    EXPECT_EQ(Owned(Diamonds), before);
    Restart();
    EXPECT_TRUE(PlayUntil([&] { return Owned(Diamonds) == before + 25; }, 5));
}

TEST_F(AccountPopupTest, SwitchingAfterAMatchForgetsTheOldAccount) {
    Start({.Progress = 6});
    const std::int64_t other = MakeOtherAccount(Otter());
    ASSERT_TRUE(PlayMatch(7, 3) && WaitFor<PopupPostGameplay>());
    ASSERT_TRUE(Connect() && WaitFor<PopupConfirm>());

    // Neither an unsent change nor a late response may reach the new account.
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

TEST_F(AccountPopupTest, SwitchingWithOpenScreensForgetsFriends) {
    Start({.Progress = 6});
    const std::int64_t own = UserId();
    const std::int64_t other = MakeOtherAccount(Mail);
    ASSERT_TRUE(Connect() && WaitFor<PopupAccountProfile>() && ComeToRest());
    ASSERT_THAT(BingoService::SocialUser->GetSocialUsersVerified(), Not(IsEmpty()));

    ASSERT_TRUE(OpenRoom(7) && TapOn("buttonGift"));
    BingoPopup::Show<PopupAccountCreateOrLogin>();
    ASSERT_TRUE(TapOn("ButtonHaveAccount") && WaitFor<PopupAccountLogin>());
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

TEST_F(AccountPopupTest, FeaturesForgetTheOldAccount) {
    Settings.Config["Offers_MinProgress"] = "3";
    Settings.Config.erase("BankedReward_Enabled");
    Streak = EarlierStreak{.Days = 3};
    Start({.Progress = 7});
    const std::int64_t own = UserId();
    const ExternalAuthentication ownMail{"Email", "deer@example.com", "secret#2"};
    Server().Ask(LinkExternalIdentityRequest{.extIdentities = {ownMail}}, {own});
    ASSERT_TRUE(Connect() && WaitFor<PopupAccountProfile>() && ComeToRest());
    ASSERT_TRUE(PlayMatch(7, 3));
    ASSERT_TRUE(Play("until ButtonOptions ButtonRescue ButtonContinue ButtonOk ButtonClose"));
    ASSERT_TRUE(ComeToRest());
    BingoService::Social->SendInviteTokens({BingoService::SocialUser->GetSocialUsersInvitable().back()});
    ASSERT_TRUE(TapOn("StandInDialog/Send") && ComeToRest());
    ChallengeManager& challenge = *BingoService::ChallengeManager;
    challenge.AddToTracker(challenge.GetTarget().at(0).Type, 1);
    SetLastViewedCharacterId(3001);
    BingoService::Gifting->Controller.Refresh();
    PlayFor(2);

    const auto look = [&] {
        std::int64_t counted = 0;
        for (const BnRequirementStateDto& state : challenge.GetProgress())
            counted += state.Quantity;
        return std::map<std::string, bool>{
            {"offer", !BingoService::OfferManager->GetPriorityOfferType().empty()},
            {"wheel", GetLastViewedCharacterId() == 3001},
            {"challenge", counted > 0},
            {"friends' gifts", BingoService::Gifting->GetUnreadMailCount() >
                                   std::ssize(Server().Content->Tables.OperatorGifts)},
            {"event", BingoService::GameEvent->CurrentActiveEvent() != nullptr},
            {"bank", BingoService::BankedReward->GetLevel(Diamonds).Quantity > 60},
            {"invitations", BingoService::Preferences->Get<int>(ServiceSocial::InvitedCountKey) > 0 ||
                                !BingoService::Social->SentInviteSocialIds.empty()}};
    };
    ASSERT_THAT(look(), testing::Each(testing::Pair(testing::_, true)));
    const std::int64_t banked = BingoService::BankedReward->GetLevel(Diamonds).Quantity;
    ASSERT_EQ(BingoService::DailyRewards->GetCurrentSequence()->streakSequence, 4);

    const std::int64_t other = MakeOtherAccount(Mail);
    ASSERT_TRUE(SwitchTo(other) && ComeToRest());
    EXPECT_THAT(look(), testing::Each(testing::Pair(testing::_, false)));
    EXPECT_EQ(BingoService::DailyRewards->StartResult, DailyRewardResult::Success)
        << "the new account gets the daily reward too";
    EXPECT_EQ(BingoService::Gifting->GetUnreadMailCount(), Mailboxes(Server()).GetWaiting(other).size());
    EXPECT_EQ(Network.Count("/iap/startIapSystem"), 2) << "each account loads its own catalogs";
    EXPECT_TRUE(BingoService::Purchasing->IsAvailable());

    ASSERT_TRUE(SwitchTo(own, ownMail) && ComeToRest());
    EXPECT_EQ(BingoService::BankedReward->GetLevel(Diamonds).Quantity, banked);
    EXPECT_NE(BingoService::DailyRewards->StartResult, DailyRewardResult::Success) << "it pays once";
    EXPECT_TRUE(look().at("event") && look().at("friends' gifts") && look().at("offer"));
    EXPECT_TRUE(look().at("invitations")) << "they still count towards the reward";
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(AccountPopupTest, SwitchingAccountsCancelsStoreActions) {
    const std::pair<const char*, const char*> beginnings[] = {
        {"a like", "wait 0.5"},
        {"an advert",
         "wait BingoStoreItemWatchAd/ButtonBuy\ntap BingoStoreItemWatchAd/ButtonBuy\n"
         "wait Finish\ntap Finish"},
        {"a purchase", "wait com.itemtx.treats10/ButtonBuy\ntap com.itemtx.treats10/ButtonBuy"}};
    for (const auto& [what, taps] : beginnings) {
        SCOPED_TRACE(what);
        Kill();
        EraseServer();
        Start({.Progress = 1});
        const std::int64_t other = MakeOtherAccount(Mail);
        Server().Items.SetQuantity(other, BnItemDefId::TREATS, 3);
        const bool isPurchase = what == beginnings[2].first;
        BingoService::Navigation->OpenStore(isPurchase ? StoreGroup::Treats : StoreGroup::Diamonds, false);
        PlayFor(2);
        if (what == beginnings[0].first)
            Find("BingoStoreItemFacebookLike").SendMessage("OnButtonActivate");
        ASSERT_TRUE(Play(taps) && SwitchTo(other));

        EXPECT_FALSE(PlayUntil([] { return BingoService::Screen->ScreenCount() > 0; }, 5))
            << Look(Game->Stage());
        EXPECT_FALSE(BingoService::Purchasing->TransactionInProgress());
        EXPECT_FALSE(BingoService::Popup->InteractionBlocker->IsBlocking());
        EXPECT_THAT(Outside.Opened, IsEmpty());
        EXPECT_EQ(Stored(BnItemDefId::TREATS), 3);
        EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
    }
}

TEST_F(AccountPopupTest, LateFriendsDontReachTheNextAccount) {
    Start();
    ASSERT_TRUE(Connect() && WaitFor<PopupAccountProfile>());
    const std::int64_t other = MakeOtherAccount(Mail);
    Network.Delay("/social/renew", 18);
    Restart();
    ASSERT_TRUE(SwitchTo(other));
    ASSERT_FALSE(BingoService::Social->Sdk.IsInitialized());
    PlayFor(20);
    EXPECT_THAT(BingoService::SocialUser->GetSocialUsersVerified(), IsEmpty());
}

TEST_F(AccountPopupTest, RejectsAProfileThatIsntLinked) {
    Start();
    ASSERT_TRUE(Connect() && WaitFor<PopupAccountProfile>());
    const std::int64_t other = MakeOtherAccount(Mail);
    Server().Identities.Link(other, "Facebook", LogInAs(Server(), "Deer").UserId);
    ASSERT_TRUE(SwitchTo(other) && TapOn("StandInDialog/Otter") && CloseMessage("another Neighbors profile"));
    ASSERT_TRUE(ComeToRest() && OpenRoom(1) && TapOn("ButtonInvite") && TapOn("StandInDialog/Deer"));
    ASSERT_TRUE(PlayUntil([] { return !BingoService::SocialUser->GetSocialUsersVerified().empty(); }));
}

TEST_F(AccountPopupTest, KeepsSecretsOutOfLogsAndReports) {
    Start();
    const std::int64_t other = MakeOtherAccount(Mail);
    ASSERT_TRUE(Connect() && WaitFor<PopupAccountProfile>() && ComeToRest());
    const std::string token = BingoService::Social->Sdk.GetCurrentToken()->TokenString;

    // Makes the requests with the password fail in three ways. One response has secrets in broken JSON, which
    // a parser's error could quote in the log.
    const auto garble = [&](std::string& body) { body = "{\"" + token + "\": " + Mail.token; };
    for (const std::string path : {"/users/me/link", "/login"})
        for (int mishap = 0; mishap < 3; ++mishap) {
            NetworkTest::Mishap& trouble = mishap == 0   ? Network.Refuse(path)
                                           : mishap == 1 ? Network.LoseResponse(path)
                                                         : Network.Alter(path, garble);
            trouble.Times = NetworkTest::Always;
            const BingoSocialAccountLink link{WrapperType::QuillmereSocial, Mail.id, Mail.token};
            path == "/login" ? link.SwitchAccount() : link.Link();
            ASSERT_TRUE(CloseMessage("")) << path << mishap;
            Network.Mend();
            ASSERT_TRUE(ComeToRest());
        }
    Network.Alter("/social/graph/me/friends", garble);
    BingoService::Social->HandleOnFacebookLogin();
    ASSERT_TRUE(SwitchTo(other));
    LogException(std::runtime_error("Something else"));
    PlayFor(1);

    std::string all;
    for (const std::string& text : Logged.Texts)
        all += text;
    bool isReported = false;
    for (const NetworkTest::Exchange& sent : Network.Log) {
        all += sent.Request.Url;
        isReported |= sent.Request.Body.find("Something else") != std::string::npos;
        if (sent.Path != "/login" && sent.Path != "/users/me/link")
            all += sent.Request.Body;
    }
    for (const auto& file : std::filesystem::recursive_directory_iterator(Data.Path()))
        if (file.is_regular_file() && !file.path().filename().string().starts_with("credentials"))
            all += *ReadFile(file);
    EXPECT_TRUE(isReported);
    for (const std::string& secret : {token, std::string(Mail.token)})
        if (const auto at = all.find(secret); at != std::string::npos)
            ADD_FAILURE() << all.substr(std::max<std::size_t>(at, 200) - 200, 300);
}

TEST_F(AccountPopupTest, LinkingCanBeRetriedAfterNetworkFailures) {
    Start();
    for (const char* path : {"/social/*", "/social/login"}) {
        Network.LoseRequest(path).Times = NetworkTest::Always;
        BingoPopup::Show<PopupAccountLinkFacebook>();
        ASSERT_TRUE(TapOn("ButtonConnect"));
        ASSERT_TRUE(Play("until \"not connected\" StandInDialog/Otter") && ComeToRest());
        Network.Mend();
    }

    // The server links the account, but its response is lost. The second try finds it already linked.
    Network.LoseResponse("/users/me/link").Times = NetworkTest::Always;
    ASSERT_TRUE(Connect() && CloseMessage("") && ComeToRest());
    Network.Mend();
    ASSERT_TRUE(Connect() && WaitFor<PopupAccountProfile>() && ComeToRest());
    EXPECT_TRUE(IsLinked());
    EXPECT_EQ(Stored(BnItemDefId::Rewarded_Link_Facebook), 1);
}

TEST_F(AccountPopupTest, ReminderLeadsToTheAddressForm) {
    Start();
    BingoPopup::Show<PopupAccountSaveProgress>().SelectCreate();
    ASSERT_TRUE(Submit(Mail.id, Mail.token) && CloseMessage("") && ComeToRest());
    EXPECT_EQ(Stored(BnItemDefId::Rewarded_Link_Zarn), 1);
}

TEST_F(AccountPopupTest, SwitchingAccountsEndsAMatch) {
    Start();
    const std::int64_t other = MakeOtherAccount(Mail);
    ASSERT_TRUE(BeginMatch(1));
    BingoService::Navigation->OpenStore(StoreGroup::Diamonds, false);
    BingoPopup::Show<PopupAccountCreate>();
    ASSERT_TRUE(Submit(Mail.id, "guessed1") && CloseMessage("but the password is wrong"));
    ASSERT_TRUE(Submit(Mail.id, Mail.token) && TapOn("Button2") && ArrivesAs(other));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    EXPECT_TRUE(PlayMatch(1, 1));
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(AccountPopupTest, LinkConflictCanBeClosedOrResolved) {
    Start();
    const std::int64_t own = UserId();
    MakeOtherAccount(Otter());
    for (const char* const way : {"wait Popup_Confirm/ButtonClose\ntap Popup_Confirm/ButtonClose",
                                  "wait Popup_Confirm/ButtonClose\nback"}) {
        ASSERT_TRUE(Connect() && Play(way) && ComeToRest()) << way;
        EXPECT_FALSE(IsLinked());
        EXPECT_FALSE(BingoService::LumoSocial->IsLoggedIn(WrapperType::Facebook))
            << "otherwise no other profile could be chosen";
    }

    ASSERT_TRUE(Connect() && TapOn("Button1") && WaitFor<PopupAccountProfile>() && ComeToRest());
    EXPECT_TRUE(IsLinked());
    EXPECT_EQ(UserId(), own);
    EXPECT_THAT(BingoService::SocialUser->GetSocialUsersVerified(), Not(IsEmpty()));

    Network.Alter<UnlinkExternalIdentityRequest>(
        [](UnlinkExternalIdentityResponse& response) { response = {}; });
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonFacebookUnlink") && TapOn("Button2") &&
                CloseMessage("trouble"));
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonFacebookUnlink") && TapOn("Button2") &&
                CloseMessage("no longer"));
    EXPECT_THAT(BingoService::SocialUser->GetSocialUsersVerified(), IsEmpty());
    Restart();
    EXPECT_FALSE(IsLinked());
}

TEST_F(AccountPopupTest, FailedLinkDoesntBlockTheGame) {
    Start();
    BingoPopup::Show<PopupAccountLinkFacebook>();
    ASSERT_TRUE(TapOn("ButtonConnect") && TapOn("StandInDialog/Cancel") && CloseMessage("not connected"));
    ASSERT_TRUE(ComeToRest());
    Network.Alter<LinkExternalIdentityRequest>([](LinkExternalIdentityResponse& response) { response = {}; });
    ASSERT_TRUE(Connect() && CloseMessage("trouble"));
    Network.LoseRequest("*").Times = NetworkTest::Always;
    ASSERT_TRUE(Connect() && CloseMessage("") && ComeToRest());
    EXPECT_TRUE(TapOn("ButtonOptions"));
}

TEST_F(AccountPopupTest, RefusedTokenLeadsToANewLogin) {
    Start();
    Network.Refuse("/users/me/link");
    ASSERT_TRUE(Connect() && CloseMessage(""));
    Server().Db.Run("DELETE FROM neighbourTokens");
    ASSERT_TRUE(Connect() && CloseMessage("did not tell us who you are"));
    ASSERT_TRUE(Connect() && WaitFor<PopupAccountProfile>());
}

TEST_F(AccountPopupTest, NewDeviceLogsInFromTheSplashScreen) {
    const std::int64_t other = MakeOtherAccount(Mail);
    Launch();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 1990);
    ASSERT_TRUE(TapOn("ButtonLoginEmail") && Shows("garden is waiting") && Submit(Mail.id, "guessed1") &&
                CloseMessage("is wrong"));
    Network.Refuse("/users/me/ResetPassword").Respond = [](const WebRequest&) {  // as a gateway does
        return WebResponse{.IsDone = true, .Status = 429, .Body = R"({"message": "Too many requests"})"};
    };
    ASSERT_TRUE(TapOn("ButtonForgotten") && TapOn("Button2") && CloseMessage("trouble connecting"));
    ASSERT_TRUE(TapOn("ButtonForgotten") && TapOn("Button2") && CloseMessage("outbox"));
    ASSERT_TRUE(TapOn("ButtonLoginEmail") && WaitFor<EmailForm>());
    EXPECT_FALSE(Shows(Mail.id)) << "it was typed for the last form";
    ASSERT_TRUE(Submit(Mail.id, Mail.token) && WaitForFirstBall());
    EXPECT_EQ(UserId(), other);
    EXPECT_EQ(Network.Count("/users"), 0);
}

TEST_F(AccountPopupTest, NewDeviceFindsTheAccountOfAProfile) {
    const std::int64_t other = MakeOtherAccount(Otter());
    Launch();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 1990);
    Network.Alter("/login",
                  [](std::string& body) { body = R"({"result": "Failure_Invalid_Facebook_Access_Token"})"; });
    ASSERT_TRUE(TapOn("ButtonLoginFacebook") && TapOn("StandInDialog/Otter") && CloseMessage(""));
    ASSERT_TRUE(TapOn("ButtonLoginFacebook") && TapOn("StandInDialog/Otter") && WaitForFirstBall());
    EXPECT_EQ(UserId(), other);
    EXPECT_THAT(BingoService::SocialUser->GetSocialUsersVerified(), Not(IsEmpty()));
}

TEST_F(AccountPopupTest, RedeemsACodeOrShowsWhyNot) {
    Start();
    const std::int64_t before = Owned(Diamonds);
    const auto redeem = [this](const std::string& code) {
        if (!Top<PopupRedeemCode>())
            BingoPopup::Show<PopupRedeemCode>();
        Top<PopupRedeemCode>()->CodeInput->SetValue(code);
        return TapOn("ButtonRedeem");
    };
    ASSERT_TRUE(redeem("hellobingonight") && WaitFor<PopupRedeemSuccess>());
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1);
    EXPECT_TRUE(Shows("Diamonds x20"));
    EXPECT_EQ(Owned(Diamonds), before + 20);
    EXPECT_TRUE(redeem("HELLO-BINGO-NIGHT") && CloseMessage("already been used"));
    EXPECT_TRUE(redeem("EARLY-BIRDS-FEAST") && CloseMessage("expired"));
    EXPECT_TRUE(redeem("") && CloseMessage("don't know this code"));
    Network.Refuse("/redeemproductkey/*");
    EXPECT_TRUE(redeem("SWEET-TREAT-TIMES") && CloseMessage("trouble"));
    EXPECT_TRUE(TapOn("ButtonRedeem") && WaitFor<PopupRedeemSuccess>());
}

TEST(PopupRedeemCode, GroupsACodeByPositionsTyped) {
    const std::pair<const char*, const char*> codes[] = {{"hello-bingo-night", "HELLO-BINGO-NIGHT"},
                                                         {"hellobingonight", "HELLO-BINGON-IGHT"},
                                                         {"abcdefghijklmnopqrstu", "ABCDE-FGHIJK-LMNOPQ"},
                                                         {"é/. a1", "A-1"},
                                                         {"", ""}};
    for (const auto& [typed, code] : codes)
        EXPECT_EQ(PopupRedeemCode::FormatCode(typed), code);
}

}  // namespace bingo
