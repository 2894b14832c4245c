// The mailbox, the gift buttons and the item popups in the whole game, against the server and its residents.
#include <gmock/gmock.h>

#include "analytics/AnalyticsProvider.h"
#include "analytics/BingoAnalyticsManager.h"
#include "analytics/SdksTest.h"
#include "app/settings/BingoPreferences.h"
#include "collection/rescue/CharacterPopups.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "gifting/mailbox/PopupSocialMailbox.h"
#include "gifting/service/GiftFlows.h"
#include "gifting/service/ServiceGifting.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "map/PopupPostGameplay.h"
#include "map/PopupPreGameplay.h"
#include "online/records/BnStart.h"
#include "online/records/ExternalIdentity.h"
#include "player/CollectionItems.h"
#include "player/LumoSocial.h"
#include "player/ServiceCoppa.h"
#include "server/gifts/Mailboxes.h"
#include "social/account/EmailPopups.h"
#include "social/account/PopupAccountLinkFacebook.h"
#include "social/faces/FaceTest.h"
#include "social/invite/FriendPickers.h"
#include "store/screen/PurchaseResultPopups.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr std::int64_t Diamonds = 13, Treats = 18, Badger = 3001, Kite = 4001, Blanket = 4002, Lamp = 4003,
                       Thimble = 4005;
constexpr std::int64_t DiamondGift = 500, TreatGift = 501, DiamondWish = 600;
constexpr auto Batch = "/SendCollectIgnoreGifts", ItemBatch = "/bnGiftCollectionItem";

class MailboxTest : public GameTest {
  protected:
    void StartAsOtter(const Player& player = {.Progress = 3}) {
        Start(player);
        ASSERT_TRUE(RestartAs("Otter"));
    }
    // Starts without the mail that residents and the game send to a new player.
    void StartWithoutMail(const Player& player = {.Progress = 3}) {
        StartAsOtter(player);
        Refresh();
        AcceptElsewhere();
        SkipTime(std::chrono::seconds(11));  // or the next refresh would send no request
    }
    void Refresh() {
        SkipTime(std::chrono::seconds(11));
        Gifting().Controller.Refresh();
        PlayFor(0.5);
    }
    void Put(const std::string& from, std::int64_t giftDefId, bool isRequest = false, const char* meta = "") {
        Mailboxes(Server()).Put(IdOf(from), {giftDefId, UserId(), isRequest, "", meta});
    }
    void AcceptElsewhere() {
        Mailboxes mail(Server());
        for (const GiftInstanceDto& gift : mail.GetWaiting(UserId()))
            mail.Consume(gift.id);
    }
    static std::int64_t IdOf(const std::string& name) {
        for (const SocialUser& user : BingoService::SocialUser->GetSocialUsersVerified())
            if (user.FacebookUserName == name)
                return user.ZeltaUserId;
        return Mailboxes::Operators;
    }
    static ServiceGifting& Gifting() { return *BingoService::Gifting; }

    Result OpenMailbox() { return TapOn("ButtonMailbox") ? WaitForMail() : Result(false) << "no button"; }
    Result WaitForMail() {
        Step();
        return PlayUntil([] {
            const auto* const mailbox = Top<PopupSocialMailbox>();
            return mailbox && !mailbox->spinner->IsSpinning && !Gifting().IsWorking();
        });
    }
    static std::vector<std::string> Messages() {
        std::vector<std::string> messages;
        for (const Ref<BingoSocialMailItem>& row : Top<PopupSocialMailbox>()->Rows())
            messages.push_back(row->labelMessage->Caption);
        return messages;
    }
    template <class Screen>
    Result Dismiss() {
        const Result hasCome = WaitFor<Screen>();
        PressBack();
        return hasCome;
    }
    bool CanTap(const char* path) { return FindTapPlace(Game->Stage(), path).has_value(); }
};

TEST_F(MailboxTest, OffersGuestsToConnectAndHidesTheCount) {
    Start({.Progress = 3});
    EXPECT_GT(Gifting().GetUnreadMailCount(), 0) << "the welcome";
    EXPECT_FALSE(FindShownPlace(Game->Stage(), "MailCount"));
    EXPECT_TRUE(FindShownPlace(Game->Stage(), "MailHint"));
    ASSERT_TRUE(TapOn("ButtonMailbox") && TapOn("buttonConnectFacebook") &&
                WaitFor<PopupAccountLinkFacebook>());
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1);
    ASSERT_TRUE(ComeToRest() && TapOn("ButtonMailbox") && TapOn("buttonConnectEmail"));
    EXPECT_TRUE(WaitFor<PopupAccountCreateOrLogin>());
}

TEST_F(MailboxTest, CountsFriendsMailOnceConnected) {
    Start({.Progress = 3});
    const int asGuest = Gifting().GetUnreadMailCount();
    Gifting().Controller.Refresh();
    ASSERT_TRUE(TapOn("ButtonMailbox") && TapOn("buttonConnectFacebook") && TapOn("ButtonConnect") &&
                TapOn("StandInDialog/Otter"));
    PlayFor(3);
    const int waiting = int(Mailboxes(Server()).GetWaiting(UserId()).size());
    EXPECT_GT(waiting, asGuest);
    EXPECT_EQ(Find("MailCount").FindChild("LabelCount")->Find<Label>()->Caption, std::to_string(waiting));
}

TEST_F(MailboxTest, OffersInvitationsWithoutFriends) {
    StartWithoutMail({.Progress = 3, .Items = {{Blanket, 2}}});
    Refresh();
    BingoService::SocialUser->SetServerVerifiedUsers({});
    BrowseCollectionItem(Blanket);
    ASSERT_TRUE(TapOn("buttonGiftItem") && WaitFor<PopupSocialFriendInvite>());
    EXPECT_TRUE(Shows("+20") && !Shows("invited all"));
    const auto& row = *Find("Friend_1").Find<BingoSocialFriendItem>();
    EXPECT_EQ(row.labelName->Caption + row.labelItemQuantity->Caption, "Deer+5");
    ASSERT_TRUE(ComeToRest());
    ASSERT_TRUE(TapOn("ButtonMailbox") && TapOn("panelInvite/ButtonInvite") &&
                Dismiss<PopupSocialFriendInvite>());
    EXPECT_TRUE(WaitFor<PopupSocialMailbox>());

    BingoService::LumoSocial->Logout(WrapperType::Facebook);
    ASSERT_TRUE(TapOn("panelInvite/ButtonInvite") && TapOn("StandInDialog/Otter") && WaitForMail());
    EXPECT_TRUE(CanTap("buttonSendAll"));
}

TEST_F(MailboxTest, RequestsWaitUntilTheSenderIsKnown) {
    StartWithoutMail({.Progress = 3, .Items = {{Lamp, 2}}});
    Put("Fox", Lamp, true);
    Launch({.LogsOut = true});
    Network.Refuse("/users/extUserInfo").Times = NetworkTest::Always;
    ASSERT_TRUE(TapOn("StandInDialog/Cancel") && ComeToRest() && OpenMailbox());
    const std::string request = "Mail_" + std::to_string(Messages().size()) + "/buttonContext";
    ASSERT_TRUE(TapOn(request) && TapOn("StandInDialog/Otter"));
    PlayFor(1);
    ASSERT_TRUE(TapOn(request) && WaitFor<PopupError>()) << "the friends weren't loaded yet";
    EXPECT_TRUE(Shows("isn't answering"));
    Network.Mend();
    ASSERT_TRUE(Dismiss<PopupError>() && WaitForMail());
    EXPECT_EQ(Messages().back(), "Fox is looking for the little lamp.");
    ASSERT_TRUE(TapOn(request) && WaitFor<PopupCollectionItem>());
    EXPECT_TRUE(Shows("Fox is asking"));
}

TEST_F(MailboxTest, OffersToConnectAfterUnlinkingElsewhere) {
    StartWithoutMail();
    ASSERT_TRUE(OpenMailbox());
    Server().Identities.Unlink(UserId(), ExternalIdentityProvider::Facebook);
    EXPECT_TRUE(TapOn("buttonSendAll") && TapOn("buttonConnectFacebook"));
}

TEST_F(MailboxTest, LoadsFriendsWhoJoinedSinceTheLogin) {
    StartWithoutMail();
    Put("Fox", TreatGift);
    Refresh();
    BingoService::SocialUser->SetServerVerifiedUsers({});
    ASSERT_TRUE(OpenMailbox());
    EXPECT_NE(IdOf("Fox"), Mailboxes::Operators);
}

TEST_F(MailboxTest, HidesTheButtonFromAChild) {
    Launch();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 2020);
    ASSERT_TRUE(WaitForFirstBall() && EndMatch(1));
    Launch();
    ASSERT_TRUE(ComeToRest());
    EXPECT_FALSE(CanTap("ButtonMailbox"));
    EXPECT_EQ(Find("PlaceNews").Position.X, 0);
    Gifting().QueueSendDiamondGift({7}, false);
    EXPECT_FALSE(Gifting().Controller.HasPendingCommands());
    EXPECT_EQ(Gifting().GetUnreadMailCount(), 0);
}

TEST_F(MailboxTest, OffersNothingThatIsDisabled) {
    Settings.Config["Social_Mailbox_EnableSendCTA"] = "0";
    StartAsOtter();
    ASSERT_TRUE(OpenMailbox());
    EXPECT_FALSE(Shows("Send diamonds"));
    EXPECT_TRUE(Shows("Ask for diamonds"));
}

TEST_F(MailboxTest, AcceptsOneRowAndThenAll) {
    StartWithoutMail({.Progress = 3, .Items = {{Kite, 1}, {Blanket, 1}, {Lamp, 0}, {Thimble, 2}}});
    Put("Fox", TreatGift);
    Put("Duck", DiamondGift);
    Put("Bear", DiamondGift);
    Put("Fox", BnGiftDefId::GiftInviteSentReward, false, R"({"source":"inviteSent"})");
    Put("Snail", DiamondWish, true);
    Put("Fox", Lamp);
    Put("Heron", Thimble, true);
    Refresh();
    EXPECT_EQ(Find("MailCount").FindChild("LabelCount")->Find<Label>()->Caption, "7");
    const std::int64_t diamonds = Owned(Diamonds), treats = Owned(Treats);

    ASSERT_TRUE(OpenMailbox());
    ASSERT_THAT(Messages(),
                ElementsAre("Friends who have joined: 1", "Fox sent you treats.",
                            "2 friends sent you diamonds.", "Snail is asking for diamonds.",
                            "Fox sent you the little lamp.", "Heron is looking for the thimble cup."));
    ASSERT_TRUE(TapOn("Mail_2/buttonContext") && WaitFor<PopupPurchaseSuccess>());
    EXPECT_TRUE(Shows("You got 1 treat!"));
    ASSERT_TRUE(Dismiss<PopupPurchaseSuccess>() && WaitForMail());
    EXPECT_EQ(Owned(Treats), treats + 1);
    EXPECT_EQ(Messages().size(), 5);

    ASSERT_TRUE(TapOn("buttonAcceptAll") && WaitFor<PopupPurchaseSuccess>());
    EXPECT_THAT(GetShownTexts(Game->Stage()),
                testing::Contains(testing::ContainsRegex("(^|[^0-9])9($|[^0-9])")));
    EXPECT_EQ(Owned(Diamonds), diamonds + 5 + 2 + 2);
    const auto sent = Network.LastRequest<SendCollectIgnoreRequest>();
    ASSERT_EQ(sent.collectAndGiftBackRequest->giftsSentBack.size(), 2);
    EXPECT_EQ(sent.collectAndGiftBackRequest->giftsSentBack[0].meta, R"({"isGiftBack":true})");
    EXPECT_EQ(sent.requestedGifts->gifts.size(), 1);

    ASSERT_TRUE(Dismiss<PopupPurchaseSuccess>() && WaitFor<PopupCollectionItem>());
    EXPECT_FALSE(CanTap("buttonBuyItem"));
    ASSERT_TRUE(Dismiss<PopupCollectionItem>() && TapOn("ButtonRescue"));
    ASSERT_TRUE(Play(R"(until "Heron is asking" ButtonContinue)"));
    EXPECT_EQ(BingoService::CollectionItems->GetCharacterState(Badger), CharacterState::Rescued);
    ASSERT_TRUE(TapOn("buttonGiftItem") && WaitForMail());
    EXPECT_EQ(Network.LastRequest<BnGiftCollectionItemRequest>().Gifts.at(0).to_user_id, IdOf("Heron"));
    EXPECT_EQ(Owned(Thimble), 1);
    EXPECT_EQ(Stored(Thimble), 1);
}

TEST_F(MailboxTest, ToleratesMailAcceptedElsewhere) {
    StartWithoutMail();
    Put("Duck", DiamondGift);
    Put("Snail", DiamondWish, true);
    Refresh();
    ASSERT_TRUE(OpenMailbox());
    AcceptElsewhere();
    Server().Items.SetQuantity(UserId(), Diamonds, 777);
    ASSERT_TRUE(TapOn("buttonAcceptAll") && WaitForMail());
    EXPECT_THAT(Messages(), IsEmpty());
    EXPECT_TRUE(Shows("No new mail"));
    EXPECT_FALSE(FindShownPlace(Game->Stage(), "MailCount"));
    EXPECT_EQ(Owned(Diamonds), 777);
}

TEST_F(MailboxTest, ShowsARequestOnOneDeviceOnly) {
    StartWithoutMail({.Progress = 3, .Items = {{Lamp, 3}}});
    Put("Fox", Lamp, true);
    Refresh();
    ASSERT_TRUE(OpenMailbox());
    AcceptElsewhere();
    ASSERT_TRUE(TapOn("buttonAcceptAll"));
    EXPECT_FALSE(WaitFor<PopupCollectionItem>(5));
}

TEST_F(MailboxTest, SendsAndRequestsDiamondsOnceADay) {
    StartWithoutMail();
    const std::size_t friendCount = BingoService::SocialUser->GetSocialUsersVerified().size();
    ASSERT_TRUE(OpenMailbox());
    const auto describeFriends = [this] {
        PlayFor(0.5);  // for the faces
        std::string rows;
        for (const auto* row : Top<PopupSocialFriendSelect>()->Object().FindAllBelow<BingoSocialFriendItem>())
            if (row->Object().IsActive())
                rows += row->labelName->Caption + ": " + ShownFaces(row->Object()) + ". ";
        return rows;
    };
    for (const char* action : {"callToActionSend/buttonContext", "callToActionRequest/buttonContext"}) {
        ASSERT_TRUE(TapOn(action) && TapOn("Friend_1"));
        EXPECT_EQ(describeFriends(), "Snail: snail. Duck: duck. Bear: bear. Fox: fox. Heron: heron. ");
        ASSERT_TRUE(TapOn("Popup_SocialFriendSelect/buttonContext") && WaitForMail());
    }
    ASSERT_TRUE(TapOn("callToActionSend/buttonContext") && TapOn("toggleSelectAll"));
    EXPECT_EQ(Top<PopupSocialFriendSelect>()->Friends->GetSelectedUsers().size(), friendCount - 1);
    EXPECT_EQ(describeFriends(), "Duck: duck. Bear: bear. Fox: fox. Heron: heron. ");

    ASSERT_TRUE(Dismiss<PopupSocialFriendSelect>() && TapOn("buttonSendAll") && WaitForMail());
    EXPECT_EQ(Network.LastRequest<SendCollectIgnoreRequest>().sendGifts->gifts.size(), 2 * friendCount - 2);
    for (const char* button :
         {"buttonSendAll", "callToActionSend/buttonContext", "callToActionRequest/buttonContext"})
        EXPECT_FALSE(CanTap(button)) << button;

    PressBack();
    SkipTime(std::chrono::hours(24));
    ASSERT_TRUE(ComeToRest() && OpenMailbox());
    EXPECT_EQ(Gifting().GetValidDiamondGiftUsers(false).size(), friendCount);
    EXPECT_TRUE(CanTap("buttonSendAll"));
}

TEST_F(MailboxTest, SendAllSkipsWhatIsDisabled) {
    Settings.Config["Social_EnableSendCurrency"] = "0";
    StartWithoutMail();
    ASSERT_TRUE(OpenMailbox() && TapOn("buttonSendAll") && WaitForMail());
    const auto sent = Network.LastRequest<SendCollectIgnoreRequest>().sendGifts->gifts;
    EXPECT_EQ(sent.size(), BingoService::SocialUser->GetSocialUsersVerified().size());
    EXPECT_EQ(std::ranges::count(sent, false, &SendGiftDto::isRequest), 0);
}

TEST_F(MailboxTest, DescribesEachKindOfMail) {
    StartWithoutMail();
    struct Mail {
        std::string From;  // empty for the operators of the game
        std::int64_t GiftDefId;
        bool IsRequest = false;
        const char* Meta = "";
    };
    const struct {
        std::vector<Mail> Mails;
        std::string Row;
    } cases[] = {
        {{{"", TreatGift}}, "From the garden|Here are some treats for you.|treat|"},
        {{{"", Kite}}, "From the garden|We found this for you: paper kite.|item-kite|"},
        {{{"", DiamondGift, false, R"({"source":"inviteSent"})"}},
         "Thanks for inviting!|Friends who have joined: 0|diamond|"},
        {{{"Fox", DiamondGift, false, R"({"source":"inviteAccept"})"}},
         "Glad you came!|Friends who invited you: 1|diamond|fox"},
        {{{"Fox", DiamondGift, false, R"({"source":)"}, {"Fox", DiamondWish, false, R"({"source":[1]})"}},
         "A gift for you|Fox sent you diamonds.|diamond|fox"},
        {{{"Fox", DiamondWish, true}, {"Duck", DiamondWish, true}},
         "Wishes to grant|2 friends are asking for diamonds.|diamond|fox duck"},
        {{{"Fox", Kite}, {"Fox", Lamp}}, "Gifts for you|Fox sent you collectibles.|IMG_giftbox|fox"},
        {{{"Fox", Kite, true}, {"Duck", Lamp, true}},
         "Wishes to grant|2 friends are asking for collectibles.|IMG_giftbox|fox duck"},
    };
    for (const auto& [mails, expected] : cases) {
        for (const Mail& mail : mails)
            Put(mail.From, mail.GiftDefId, mail.IsRequest, mail.Meta);
        SkipTime(std::chrono::seconds(11));
        ASSERT_TRUE(OpenMailbox());
        PlayFor(0.5);  // for the faces
        ASSERT_EQ(Top<PopupSocialMailbox>()->Rows().size(), 1) << expected;
        const BingoSocialMailItem& row = *Top<PopupSocialMailbox>()->Rows()[0];
        EXPECT_EQ(row.labelTitle->Caption + "|" + row.labelMessage->Caption + "|" + row.spriteIcon->Image +
                      "|" + ShownFaces(row.gridSenders->Object()),
                  expected);
        PressBack();
        AcceptElsewhere();
    }

    Put("Fox", DiamondGift);
    Network.Alter<RefreshGiftingSystemRequest>([](auto& response) {
        response.giftSenders.clear();
        response.gifts.at(0).sender_user_id = 999;
    });
    ASSERT_TRUE(OpenMailbox());
    Refresh();
    EXPECT_EQ(GetMailRows(Gifting().BuildMailItemBatches()).at(0).Message, "Guest sent you diamonds.");
}

TEST_F(MailboxTest, AcceptsOnlyTheTwentyRowsShown) {
    StartWithoutMail();
    for (std::int64_t item = 4000; item < 4018; ++item)
        Put("", item);
    for (std::int64_t item = 4000; item < 4007; ++item)
        Put("Fox", item, false, R"({"source":"inviteSent"})");
    ASSERT_TRUE(TapOn("ButtonMailbox") && WaitFor<PopupSocialMailbox>());
    BingoPopup::ShowWaiting();  // starts a second load during the first
    BingoPopup::CloseWaiting();
    PlayFor(3);
    EXPECT_EQ(Top<PopupSocialMailbox>()->panelGrid->Items().size(), 20);
    Top<PopupSocialMailbox>()->panelScrollView->MoveBy({0, 1000});
    PressBack();
    ASSERT_TRUE(OpenMailbox());
    EXPECT_TRUE(CanTap("Mail_1/buttonContext")) << "the list begins at its top again";
    ASSERT_TRUE(TapOn("buttonAcceptAll") && WaitFor<PopupCollectionItem>());
    EXPECT_EQ(Gifting().GetUnreadMailCount(), 5);

    Gifting().MailboxCapacity = 2;
    Gifting().ApplyLocalCapacityLimit(Gifting().Controller);
    EXPECT_EQ(Gifting().GetUnreadMailCount(), 2);
}

TEST_F(MailboxTest, RecoversFromAnUnreachableServer) {
    StartWithoutMail();
    Put("Duck", DiamondGift);
    Refresh();
    const std::int64_t diamonds = Owned(Diamonds);
    SkipTime(std::chrono::seconds(11));
    Network.LoseRequest("*").Times = NetworkTest::Always;
    ASSERT_TRUE(OpenMailbox());
    ASSERT_TRUE(TapOn("buttonAcceptAll") && WaitForMail() && TapOn("buttonSendAll") && WaitForMail());
    EXPECT_THAT(Messages(), ElementsAre("Duck sent you diamonds."));
    ASSERT_TRUE(TapOn("ButtonClose") && ComeToRest());

    Network.Mend();
    ASSERT_TRUE(OpenMailbox() && TapOn("buttonAcceptAll") && Dismiss<PopupPurchaseSuccess>() &&
                WaitForMail());
    EXPECT_EQ(Stored(Diamonds), diamonds + 2);
    ASSERT_TRUE(TapOn("buttonSendAll") && WaitForMail());
    EXPECT_THAT(Gifting().GetValidDiamondGiftUsers(false), IsEmpty());
}

TEST_F(MailboxTest, LostResponseGrantsOnce) {
    StartWithoutMail();
    Put("Duck", DiamondGift);
    const std::int64_t diamonds = Owned(Diamonds);
    Network.LoseResponse(Batch);
    ASSERT_TRUE(OpenMailbox() && TapOn("buttonAcceptAll") && WaitForMail());
    EXPECT_EQ(Owned(Diamonds), diamonds + 2) << "the inventory is read again";

    ASSERT_TRUE(TapOn("buttonAcceptAll") && WaitForMail()) << "the last refresh is too young";
    EXPECT_THAT(Messages(), IsEmpty());
    EXPECT_EQ(Stored(Diamonds), diamonds + 2);
}

TEST_F(MailboxTest, ReportsEachGiftToAnalytics) {
    struct : PassthroughAnalyticsProvider {
        void TrackEvent(const std::string& name, double value, const std::string& info,
                        const AnalyticsParameters& parameters) override {
            for (const auto& [key, each] : parameters)
                if (name == "currency" && key == "type")
                    Events.push_back(std::get<std::string>(each));
            if (name.starts_with("gift_") || info.starts_with("GIFT_"))
                Events.push_back(fmt::format("{} {}", info.empty() ? name : info, value));
        }
        std::vector<std::string> Events;
    } sink;
    StartWithoutMail();
    BingoService::Analytics->AddProvider(sink);
    Put("Fox", BnGiftDefId::GiftInviteSentReward, false, R"({"source":"inviteSent"})");
    Put("Duck", DiamondGift);
    Put("Snail", DiamondWish, true);
    EXPECT_TRUE(OpenMailbox() && TapOn("buttonAcceptAll") && WaitFor<PopupPurchaseSuccess>());
    Gifting().QueueSendDiamondGift({IdOf("Bear")}, true);
    EXPECT_THAT(sink.Events, ElementsAre("GIFT_COLLECT_INVITE_SENT 5", "gift_collected 5", "gift_collected 2",
                                         "gift_sent 2", "GIFT_COLLECT_DIAMOND", "gift_requested 2"));
    Kill();  // during its work, and before the sink is destroyed
}

TEST_F(MailboxTest, ThrowingStepClosesTheWaitingPopup) {
    Start();
    const auto fail = []() -> Routine<> {
        co_await NextStep();
        throw std::runtime_error("broken");
    };
    Routine<> flow = GiftFlows::WhileWaiting("", fail());
    flow.Advance();
    EXPECT_TRUE(Top<PopupWait>());
    EXPECT_ANY_THROW(flow.Advance());
    EXPECT_FALSE(Top<PopupWait>());
}

TEST_F(MailboxTest, ThrowingStepEndsTheWork) {
    StartWithoutMail();
    BingoPopup::Show<PopupPurchaseSuccess>().LabelTitle = {};  // its Setup throws from now on
    Put("Duck", DiamondGift);
    ASSERT_TRUE(ComeToRest() && OpenMailbox() && TapOn("buttonAcceptAll") && WaitFor<PopupWait>());
    EXPECT_TRUE(Shows("One moment"));
    EXPECT_TRUE(Gifting().IsWorking());
    EXPECT_TRUE(PlayUntil([] { return !Gifting().IsWorking(); }, 5));
    EXPECT_THAT(Logged.Texts, testing::Contains(testing::HasSubstr("is null")));
}

TEST_F(MailboxTest, BoardGiftIsSentWhenThePopupCloses) {
    StartWithoutMail();
    ASSERT_TRUE(OpenRoom(2) && TapOn("Item_001/buttonGift"));
    Refresh();  // the server doesn't know of the gift yet
    PlayFor(1);
    EXPECT_TRUE(Shows("Sent"));
    EXPECT_FALSE(CanTap("Item_001/buttonGift"));
    EXPECT_EQ(Network.Count(Batch), 0);

    Network.Delay(Batch, 5);
    ASSERT_TRUE(Dismiss<PopupPreGameplay>() && OpenRoom(2) && TapOn("Item_002/buttonGift"))
        << "after the response";
    EXPECT_FALSE(CanTap("Item_001/buttonGift"));
    PressBack();
    ASSERT_TRUE(PlayMatch(2, 1) && Play("until buttonGift ButtonContinue Popup_LeaderboardBrag/ButtonClose"));
    ASSERT_TRUE(TapOn("buttonGift"));
    const int refreshes = Network.Count("/refreshGiftSystem");
    SkipTime(std::chrono::seconds(11));
    ASSERT_TRUE(TapOn("Popup_PostGameplay/ButtonClose") && ComeToRest());
    EXPECT_EQ(Network.Count(Batch), 3);
    EXPECT_EQ(Mailboxes(Server()).GetBlocks(UserId()).size(), 3);
    EXPECT_EQ(Network.Count("/refreshGiftSystem"), refreshes + 1);
}

TEST_F(MailboxTest, KeepsOneItemAndAsksOneFriend) {
    StartWithoutMail({.Progress = 3, .Items = {{Kite, 3}, {Lamp, 0}}});
    BingoPopup::Show<PopupCollectionGift>([](auto& popup) { popup.Setup(Kite); });
    ASSERT_TRUE(TapOn("ButtonGift") && TapOn("Friend_1") && TapOn("Friend_2") && TapOn("Friend_3"));
    ASSERT_TRUE(TapOn("buttonContext") && PlayUntil([] { return BingoService::Screen->ScreenCount() == 0; }));
    EXPECT_EQ(Network.LastRequest<BnGiftCollectionItemRequest>().Gifts.size(), 2);
    EXPECT_EQ(Owned(Kite), 1);

    BrowseCollectionItem(Lamp);
    ASSERT_TRUE(TapOn("buttonRequest") && TapOn("Friend_1") && TapOn("Friend_2"));
    EXPECT_FALSE(CanTap("toggleSelectAll"));
    ASSERT_TRUE(TapOn("buttonContext") && WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows("Your friend has been asked"));
    PressBack();
    ASSERT_TRUE(WaitFor<PopupCollectionItem>());
    EXPECT_EQ(Network.Count(ItemBatch), 2);
    const auto requests = Network.LastRequest<BnGiftCollectionItemRequest>().Gifts;
    ASSERT_EQ(requests.size(), 1);
    EXPECT_TRUE(requests[0].isRequest);
    EXPECT_THAT(requests[0].message, testing::EndsWith(" is looking for the little lamp for Bramble."));
    EXPECT_FALSE(CanTap("buttonGiftItem"));
}

TEST_F(MailboxTest, SaysWhyAGiftDidntArrive) {
    StartWithoutMail({.Progress = 3, .Items = {{Kite, 2}}});
    BrowseCollectionItem(Kite);
    Server().Items.SetQuantity(UserId(), Kite, 1);  // the spare one was given away on another device
    ASSERT_TRUE(TapOn("buttonGiftItem") && TapOn("Friend_1") && TapOn("buttonContext") &&
                WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows("couldn't be delivered"));
    ASSERT_TRUE(ComeToRest());

    Put("Duck", DiamondGift);
    SkipTime(std::chrono::seconds(11));
    ASSERT_TRUE(OpenMailbox());
    Network.Alter<SendCollectIgnoreRequest>([](SendCollectIgnoreResponse& response) {
        response.collectAndGiftBackResponse->collectionResponse->results = {
            GiftResult::Failed_CollectTransactionFailure};
    });
    ASSERT_TRUE(TapOn("buttonAcceptAll") && Dismiss<PopupPurchaseSuccess>() && WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows("no room"));
}

TEST_F(MailboxTest, SendsTheWholeOwnName) {
    Start();
    Server().Users.SetDisplayName(UserId(), "Ana \U0010FFFD");  // no font has the last character
    Restart();
    EXPECT_EQ(ServiceGifting::CreateMessageSendDiamonds(false), "Ana \U0010FFFD sent you diamonds.");
}

TEST_F(MailboxTest, OffersGuestsToConnectBeforeGiving) {
    Start({.Progress = 3, .Items = {{Kite, 2}}});
    BrowseCollectionItem(Kite);
    EXPECT_TRUE(TapOn("buttonGiftItem") && WaitFor<PopupAccountLinkFacebook>());
}

TEST_F(MailboxTest, ShowsAnErrorWithoutTheGiftService) {
    Start({.Progress = 3, .Items = {{Kite, 2}}});
    Network.Alter<BnStartRequest>([](auto& response) { response.giftingSystemStartResponse = nullptr; });
    Restart();
    BrowseCollectionItem(Kite);
    EXPECT_TRUE(TapOn("buttonGiftItem") && WaitFor<PopupError>());
}

TEST(GiftWarnings, ShowsEachKindOfFailureOnce) {
    List<GiftResult> results;
    for (const int number : {1, 1, 5, 0, 23, 9, 15, 22})
        results.push_back(GiftResult(number));
    EXPECT_THAT(GiftFlows::GetWarningKeys(results),
                ElementsAre("Warning_Gifting_Throttled", "Warning_Gifting_Unconsumed",
                            "Warning_Gifting_General", "Warning_Gifting_CollectFailed"));
}

}  // namespace
}  // namespace bingo
