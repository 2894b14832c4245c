#include "app/settings/BingoPreferences.h"
#include "collection/rescue/CollectionFlows.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "map/PopupPostGameplay.h"
#include "match/BingoGame.h"
#include "player/CharacterTeam.h"
#include "player/CollectionItems.h"
#include "player/ServiceCoppa.h"
#include "server/Services.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"
#include "ui/PopupSystem.h"

namespace bingo {
namespace {

constexpr std::int64_t Diamonds = 13, Treats = 18, Frog = 3003, Bamboo = 4000;
constexpr std::int64_t Badger = 3001, Blanket = 4002, Lamp = 4003;
constexpr std::int64_t Mouse = 3002, Cake = 4004, Thimble = 4005;
constexpr std::int64_t Rabbit = 3004, Carrot = 4008, Hat = 4009, Bell = 4010;
constexpr auto Path = "/runitx";

class RescueTest : public GameTest {
  protected:
    void Offer() {
        Start({.Progress = 5, .Items = {{Diamonds, 100}}});
        BingoFlowTools::StartRoutine(
            [] { return FollowRescueOffer(BingoFlowTools::CheckCharacterRescue()); });
        ASSERT_TRUE(WaitFor<PopupCharacterRescue>());
    }
    void Browse(std::int64_t itemDefId, int diamonds = 100) {
        Start({.Progress = 3, .Items = {{Diamonds, diamonds}}});
        BrowseCollectionItem(itemDefId);
        ASSERT_TRUE(WaitFor<PopupCollectionItem>());
    }
    Result AnswerError() {
        const Result isShown = WaitFor<PopupError>();
        if (isShown && !BingoService::Popup->InteractionBlocker->IsBlocking())
            Top<PopupError>()->OnBack();
        PlayFor(0.5);
        return isShown;
    }
    bool Sees(const char* path) { return FindShownPlace(Game->Stage(), path).has_value(); }

    // Failures in which no request reaches the server.
    std::vector<std::function<void()>> Mishaps{[this] { Network.Refuse(Path); },
                                               [this] { Network.LoseRequest(Path); }};
};

TEST_F(RescueTest, OneRequestRevealsTheCharacterAndItsDetail) {
    Offer();
    EXPECT_FALSE(Sees("ButtonContinue") || Sees("Cross"));
    Network.Delay(Path, 1);
    PopupCharacterRescue& popup = *Top<PopupCharacterRescue>();
    EXPECT_EQ(popup.LabelReward->Caption, "20");
    ASSERT_TRUE(TapOn("ButtonRescue"));
    ASSERT_TRUE(PlayUntil([&] {
        EXPECT_TRUE(BingoService::Popup->InteractionBlocker->IsBlocking());
        popup.SelectRescue();
        return Sees("ButtonContinue");
    }));
    EXPECT_EQ(Network.Count(Path), 1);
    EXPECT_EQ(Stored(Diamonds), 120);
    EXPECT_TRUE(BingoService::CharacterTeam->Contains(Badger));
    ASSERT_TRUE(TapOn("ButtonContinue"));
    EXPECT_TRUE(WaitFor<PopupCharacterRescueDetail>());
    EXPECT_TRUE(Shows("Bramble") && Shows("Clears away an obstacle of your choice"));
}

TEST_F(RescueTest, OtherPopupsCanBeClosedDuringTheRescue) {
    Offer();
    Network.Delay(Path, 1);
    ASSERT_TRUE(TapOn("ButtonRescue"));
    PlayFor(0.5);
    BingoPopup::ShowMessage("Warning_Unknown");  // such as the receipt of a slow purchase
    PlayFor(5);
    ASSERT_TRUE(TapOn("Popup_Message/ButtonOk"));
    EXPECT_TRUE(TapOn("ButtonContinue") && WaitFor<PopupCharacterRescueDetail>());
}

TEST_F(RescueTest, RescueCanBeSharedWithFriends) {
    Start({.Progress = 5});
    ASSERT_TRUE(RestartAs("Otter"));
    BingoPopup::ShowCharacterRescue(Badger);
    ASSERT_TRUE(TapOn("ButtonRescue") && TapOn("ButtonShare") && Play("wait StandInDialog/Send"));
    EXPECT_TRUE(Shows("I have rescued Bramble!"));
    ASSERT_TRUE(TapOn("StandInDialog/Send") && WaitForMap());
    EXPECT_EQ(Network.Count("*/posts"), 1);
}

TEST_F(RescueTest, BackLeavesTheOfferOnlyAfterAFailure) {
    Offer();
    PressBack();
    for (const auto& mishap : Mishaps) {
        mishap();
        ASSERT_TRUE(TapOn("ButtonRescue"));
        ASSERT_TRUE(AnswerError());
        EXPECT_TRUE(Sees("ButtonRescue/Label")) << "the button still looks busy";
    }
    PressBack();
    PlayFor(3);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    EXPECT_EQ(Stored(Lamp), 1);
}

TEST_F(RescueTest, ClosesAnOfferThatIsNoLongerPossible) {
    Offer();
    Server().Items.SetQuantity(UserId(), Lamp, 0);  // given away on another device
    ASSERT_TRUE(TapOn("ButtonRescue") && AnswerError());
    EXPECT_TRUE(PlayUntil([] { return BingoService::Screen->ScreenCount() == 0; }, 5));
}

TEST_F(RescueTest, UnansweredOfferReturnsInTheNextRun) {
    Offer();
    Launch({.Progress = 0});
    ASSERT_TRUE(Play("until ButtonRescue buttonClose ButtonClose"));
    ASSERT_TRUE(TapOn("ButtonRescue") && TapOn("ButtonContinue") && ComeToRest());
    Launch({.Progress = 0});
    ASSERT_TRUE(WaitForMap());
    EXPECT_FALSE(WaitFor<PopupCharacterRescue>(5));
}

TEST_F(RescueTest, RevealsACharacterThatIsAlreadyRescued) {
    const std::function<void()> reasons[] = {
        [&] { Network.LoseResponse(Path); },
        [&] { Network.Alter(Path, [](std::string& body) { body = R"({"txOutput": null})"; }); },
        [&] { Server().Items.Run(UserId(), Badger); }};  // rescued on another device
    for (const auto& reason : reasons) {
        Kill();
        EraseServer();
        Offer();
        reason();
        ASSERT_TRUE(TapOn("ButtonRescue") && TapOn("ButtonContinue"));
        EXPECT_EQ(Owned(Diamonds), 120);
    }
}

TEST_F(RescueTest, TimesOutAfterOneRequest) {
    Offer();
    Network.Delay("*", 1000).Times = NetworkTest::Always;
    ASSERT_TRUE(TapOn("ButtonRescue"));
    EXPECT_TRUE(WaitFor<PopupError>(32));
}

TEST_F(RescueTest, BuyingTheLastItemBringsTheOffer) {
    Browse(Blanket);
    ASSERT_TRUE(TapOn("buttonPreviousItem"));  // wraps to the last item
    EXPECT_TRUE(Shows("Prize of level 5"));
    PopupCollectionItem& popup = *Top<PopupCollectionItem>();
    EXPECT_EQ(popup.labelBuyItemPrice->Caption, "15");
    ASSERT_TRUE(PlayUntil([&] {
        if (popup.IsOnTop())
            popup.SelectBuy();
        return Top<PopupCharacterRescue>();
    }));
    EXPECT_EQ(Network.Count(Path), 1);
    EXPECT_EQ(Stored(Diamonds), 85);

    Network.Delay(Path, 20);
    ASSERT_TRUE(TapOn("ButtonRescue"));
    PlayFor(1);
    Restart();
    EXPECT_EQ(BingoService::CollectionItems->GetCharacterState(Badger), CharacterState::Rescued);
    EXPECT_EQ(Owned(Diamonds), 105);
}

TEST_F(RescueTest, FailedPurchasesChargeOnlyWhatArrives) {
    Browse(Blanket);
    Mishaps.push_back([&] { Network.LoseResponse(Path); });
    Mishaps.push_back([&] { Network.Alter(Path, [](std::string& body) { body = "{}"; }); });
    for (const auto& mishap : Mishaps) {
        mishap();
        ASSERT_TRUE(TapOn("buttonBuyItem"));
        ASSERT_TRUE(AnswerError());
        EXPECT_EQ(Owned(Diamonds), 100 - 15 * (Owned(Blanket) - 1));
    }
    EXPECT_EQ(Top<PopupCollectionItem>()->Tile->Quantity->Caption, "3");

    ASSERT_TRUE(TapOn("buttonBuyItem") && PlayUntil([&] { return Owned(Blanket) == 4; }));
    Network.Delay(Path, 20);
    ASSERT_TRUE(TapOn("buttonBuyItem/Label"));
    PlayFor(1);
    Restart();
    EXPECT_EQ(Owned(Blanket), 5);
    EXPECT_EQ(Owned(Diamonds), 40);
}

TEST_F(RescueTest, LostPurchaseResponseStillBringsTheOffer) {
    Browse(Lamp);
    Network.LoseResponse(Path);
    ASSERT_TRUE(TapOn("buttonBuyItem") && AnswerError());
    EXPECT_TRUE(WaitFor<PopupCharacterRescue>());
}

TEST_F(RescueTest, NeverSellsAnItemReceivedElsewhere) {
    Browse(Lamp);
    Server().Items.SetQuantity(UserId(), Lamp, 1);
    ASSERT_TRUE(TapOn("buttonBuyItem"));
    EXPECT_TRUE(WaitFor<PopupCharacterRescue>()) << "it was the last one, and no error comes before";
    EXPECT_EQ(Stored(Diamonds), 100);

    Browse(Lamp);
    Touches& touch = Game->Stage().Touch;
    touch.Press(FindTapPlace(Game->Stage(), "buttonBuyItem").value());
    Give({{Lamp, 2}});
    touch.Release();
    PlayFor(1);
    EXPECT_EQ(Stored(Diamonds), 100) << "nor if the item arrives while the finger is down";
}

TEST_F(RescueTest, BuyStandsOutOnlyWithoutOtherButtons) {
    Start({.Items = {{Rabbit, 1}, {Carrot, 1}, {Hat, 2}, {Bell, 0}}});
    BrowseCollectionItem(Carrot);
    ASSERT_TRUE(WaitFor<PopupCollectionItem>());
    for (const char* const other : {"", "buttonGiftItem", "buttonRequest", ""}) {
        SCOPED_TRACE(other);
        for (const std::string button : {"buttonBuyItem", "buttonGiftItem", "buttonRequest"})
            EXPECT_EQ(FindTapPlace(Game->Stage(), button).has_value(),
                      button == "buttonBuyItem" || button == other);
        EXPECT_EQ(Find("buttonBuyItem").Find<Button>()->Image, *other ? "button-plain" : "button-go");
        ASSERT_TRUE(TapOn("buttonNextItem"));
    }
}

TEST_F(RescueTest, OnlyTheRequestsOwnPopupAnswersIt) {
    Start({.Items = {{Rabbit, 1}, {Hat, 2}}});
    int answers = 0;
    BingoPopup::Show<PopupCollectionItem>(
        [&](PopupCollectionItem& popup) { popup.InitRequest(Hat, "", [&] { ++answers; }); });
    ASSERT_TRUE(TapOn("buttonGiftItem") && PlayUntil([&] { return answers == 1; }));
    BrowseCollectionItem(Hat);
    ASSERT_TRUE(TapOn("buttonGiftItem"));
    PlayFor(1);
    EXPECT_EQ(answers, 1);
}

TEST_F(RescueTest, TooFewDiamondsOpenTheStore) {
    for (const bool doesGameKnow : {true, false}) {
        Browse(Lamp, doesGameKnow ? 14 : 15);
        Server().Items.SetQuantity(UserId(), Diamonds, 14);
        ASSERT_TRUE(TapOn("buttonBuyItem"));
        EXPECT_TRUE(WaitFor<PopupStore>());
        EXPECT_EQ(Network.Count(Path), doesGameKnow ? 0 : 1);
    }
}

TEST_F(RescueTest, SellsNothingForALostCharacterOrEmptyList) {
    Browse(Cake);
    EXPECT_FALSE(Sees("buttonBuyItem"));
    Top<Popup>()->Close();
    BingoPopup::Show<PopupCollectionItem>([](PopupCollectionItem& popup) { popup.Init({}, 3); });
    ASSERT_TRUE(WaitFor<PopupCollectionItem>());
    EXPECT_FALSE(Sees("buttonBuyItem") || Sees("buttonNextItem"));
    EXPECT_TRUE(TapOn("ButtonClose"));
}

TEST_F(RescueTest, MatchAnnouncesItsCharacterAndOffersTheRescue) {
    for (const int room : {1, 3}) {
        Kill();
        EraseServer();
        Start({.Progress = room - 1, .Items = {{Lamp, 1}}});
        ASSERT_TRUE(PlayMatch(room, 1));
        ASSERT_TRUE(WaitFor<PopupCharacterFound>());
        EXPECT_TRUE(Shows(room == 1 ? "A new friend!" : "Found!"));
        EXPECT_TRUE(Top<PopupCharacterFound>()->GridItems->FindTile(room == 1 ? Bamboo : Blanket));
        ASSERT_TRUE(TapOn("ButtonContinue"));
        ASSERT_TRUE(WaitFor<PopupPostGameplay>(3));
    }
    ASSERT_TRUE(TapOn("ButtonNext"));
    EXPECT_TRUE(WaitFor<PopupCharacterRescue>(3));
}

TEST_F(RescueTest, ChosenPowerPlayWorksAfterARestart) {
    Start({.Progress = 6, .Items = {{Cake, 1}, {Thimble, 1}, {Treats, 5}}});
    BingoPopup::ShowCharacterRescue(Badger);  // takes the last free slot
    ASSERT_TRUE(TapOn("ButtonRescue") && TapOn("ButtonContinue"));
    BingoPopup::ShowCharacterRescue(Mouse);
    ASSERT_TRUE(TapOn("ButtonRescue") && TapOn("ButtonContinue") && OpenRoom(7));
    ASSERT_TRUE(TapOn("Slot1") && TapOn("Character3002"));

    Restart();
    ASSERT_TRUE(BeginMatch(7));
    PowerPlayMeter& meter = BingoService::Game->PowerPlayMeter;
    EXPECT_EQ(meter.Icons().at(0).CharacterId, Mouse);
    meter.HeatCollector.Fill();
    ASSERT_TRUE(PlayUntil([&] { return meter.Icons()[0].State == PowerPlayState::ENABLED; }));
    ASSERT_TRUE(TapOn("PowerPlayMeterIcon_1"));
    ASSERT_TRUE(Play("play\n wait \"-1\""));  // a number is chosen, and the treat is spent
    EXPECT_EQ(meter.Icons()[0].State, PowerPlayState::COOLDOWN);
    EXPECT_EQ(Owned(Treats), 4);
}

TEST_F(RescueTest, NeverAsksAChildToGiveShareOrConnect) {
    Start({.Progress = 5, .Items = {{Lamp, 3}}});
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 2020);
    Restart();
    ASSERT_TRUE(BingoService::Coppa->IsAgeRestricted());

    BingoFlowTools::StartRoutine([] { return ShowSpareOfRoom(5); });
    BingoFlowTools::Start(BingoFlowShowCollectionGift{Lamp});
    PlayFor(2);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);

    BingoPopup::ShowCharacterRescue(Badger);
    ASSERT_TRUE(TapOn("ButtonRescue") && Play("wait ButtonContinue"));
    EXPECT_FALSE(Sees("ButtonShare"));

    ASSERT_TRUE(TapOn("ButtonContinue") && TapOn("ButtonCollection") && Play("wait Character3001"));
    EXPECT_FALSE(Sees("ButtonConnect"));
}

TEST_F(RescueTest, RescuedFrogDaubsASquareOfEachCard) {
    const auto countDaubsOfEachCard = [&] {
        EXPECT_TRUE(BeginMatch(1));
        std::vector<std::ptrdiff_t> counts;
        for (const BingoCard& card : BingoService::Game->Cards)
            counts.push_back(std::ranges::count_if(card.Squares, [](const BingoSquare& square) {
                return square.HasStatesAny(BingoSquareState::CombinedCounted);
            }));
        return counts;
    };
    Start({.Progress = 16});
    const std::ptrdiff_t free = countDaubsOfEachCard().at(0);
    Restart();
    BingoPopup::ShowCharacterRescue(Frog);
    ASSERT_TRUE(TapOn("ButtonRescue"));
    ASSERT_TRUE(TapOn("ButtonContinue"));
    Restart();
    ASSERT_EQ(BingoService::CollectionItems->GetCharacterState(Frog), CharacterState::Rescued);
    EXPECT_EQ(countDaubsOfEachCard(), std::vector(2, free + 1));
}

}  // namespace
}  // namespace bingo
