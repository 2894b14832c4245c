#include "analytics/adverts/BingoFyber.h"
#include "app/BingoLocalization.h"
#include "app/settings/BingoPreferences.h"
#include "map/PopupPostGameplay.h"
#include "map/PopupPreGameplay.h"
#include "server/AllServices.h"
#include "social/invite/FriendPickers.h"
#include "store/offers/OfferPopups.h"
#include "store/screen/PopupStoreInterstitial.h"
#include "store/screen/StoreTest.h"
#include "store/screen/StoreTiles.h"
#include "ui/BingoCurrencyBar.h"
#include "ui/StandardPopups.h"

namespace bingo {

using testing::AllOf;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Not;
using testing::StartsWith;
using namespace std::chrono_literals;

class PopupStoreTest : public StoreTest {
  protected:
    PopupStore& Store() { return *BingoService::Screen->GetScreen<PopupStore>(); }
    const std::string& Awning() { return Find("Awning").Find<Sprite>()->Image; }
};

TEST_F(PopupStoreTest, SellsDiamondsAndTreats) {
    Start();
    ASSERT_TRUE(TapOn("CurrencyBarSaleButton") && WaitForTiles());
    const std::vector<std::string> tiles = Tiles(Store().ShelfDiamonds);
    EXPECT_EQ(tiles.front(), "BingoStoreItemWatchAd");
    EXPECT_EQ(tiles.at(1), "diamonds100");
    EXPECT_THAT(tiles, IsSupersetOf(
                           {"diamonds14000", "BingoStoreItemFacebookConnect", "BingoStoreItemFacebookLike"}));
    EXPECT_THAT(tiles.back(), StartsWith("BingoStoreItem"));
    EXPECT_TRUE(Shows("14,000") && Shows("$69.99") && Shows("Best value") && Shows("+35% extra"));
    EXPECT_FALSE(Store().CurrencyBar->diamondStoreButton->IsClickable);

    ASSERT_TRUE(TapOn("com.zarn.bingo.diamonds1100/ButtonBuy") && TapOn("Pay"));
    ASSERT_TRUE(WaitFor<PopupPurchaseSuccess>());
    EXPECT_TRUE(Shows("You got 1,100 diamonds!"));
    EXPECT_TRUE(Game->Stage().Find("Popup_PurchaseSuccess/Goods/Foot/GrantPile/StoreIconHardC"));
    PlayFor(1);  // the number counts up
    EXPECT_EQ(Face("Goods"), "diamond 1,100");
    ASSERT_TRUE(CloseSuccess() && ComeToRest());

    ASSERT_TRUE(OpenStore(StoreGroup::Treats) && TapOn("com.itemtx.treats10/ButtonBuy") &&
                WaitFor<PopupPurchaseSuccess>());
    EXPECT_EQ(Find("GrantPile").Children().size(), 1u) << "the pile of the last purchase is gone";
    ASSERT_TRUE(CloseSuccess());
    Restart();
    for (const auto& [item, quantity] : Quantities{{Diamonds, 240 + 1100 - 28}, {Treats, 12 + 10}}) {
        EXPECT_EQ(Owned(item), quantity);
        EXPECT_EQ(Stored(item), quantity);
    }
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(PopupStoreTest, TilesShowWhatPacksGiveAndCost) {
    SkipTime(72h);  // Saturday
    Start({.Progress = 3});
    for (const auto& [group, name, face] :
         {std::tuple(StoreGroup::Diamonds, "BingoStoreItemWatchAd", "Watch ad +10 diamond Free"),
          {StoreGroup::Diamonds, "com.zarn.bingo.sale.diamonds125", "diamond 125 $0.99 +25% extra"},
          {StoreGroup::Diamonds, "postLoadStarter", "diamond 450 treat 20 $0.99 23:59:"},
          {StoreGroup::Diamonds, "postLoadSale",
           "diamond 750 $3.99 diamond 1,650 $7.99 diamond 3,600 $14.99"},
          {StoreGroup::Treats, "com.itemtx.sale.treats80",
           "treat 80 170 price-strike diamond 136 Best value -20%"}}) {
        ASSERT_TRUE(OpenStore(group));
        EXPECT_THAT(Face(name), StartsWith(face));
    }
}

TEST_F(PopupStoreTest, OnlyTheFailureButtonReopensTheStore) {
    Start();
    ASSERT_TRUE(OpenStore() && TapOn("com.zarn.bingo.diamonds100/ButtonBuy") && TapOn("Fail"));
    ASSERT_TRUE(TapOn("Popup_PurchaseFailure/ButtonOk") && WaitForTiles());
    ASSERT_TRUE(TapOn("com.zarn.bingo.diamonds100/ButtonBuy") && TapOn("Fail") &&
                WaitFor<PopupPurchaseFailure>());
    PressBack();
    PlayFor(1);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    EXPECT_EQ(Stored(Diamonds), 240);
}

TEST_F(PopupStoreTest, OpensTheDiamondsTabIfTooFewAreLeft) {
    Start({.Items = {{Diamonds, 1}}});
    ASSERT_TRUE(OpenRoom(1) && TapOn("CardSelectButton_2") && WaitForTiles());
    ASSERT_TRUE(TapOn("ButtonTreats") && TapOn("com.itemtx.treats5/ButtonBuy"));
    EXPECT_EQ(Store().ActiveGroup(), StoreGroup::Diamonds);
    EXPECT_EQ(Network.Count("/runitx"), 0);
    ASSERT_TRUE(TapOn("Popup_Store/ButtonClose"));
    EXPECT_TRUE(WaitFor<PopupPreGameplay>());
    EXPECT_EQ(Network.Count("/bnMatchStart"), 0);
}

TEST_F(PopupStoreTest, SuggestsInvitationsIfDiamondsAreMissing) {
    Start();
    ASSERT_TRUE(RestartAs("Otter"));
    Give({{Diamonds, 1}});
    for (const bool isShort : {false, true}) {
        ASSERT_TRUE(isShort ? OpenRoom(1) && TapOn("CardSelectButton_2") : TapOn("CurrencyBarSaleButton"));
        ASSERT_TRUE(WaitForTiles());
        ASSERT_TRUE(TapOn("Popup_Store/ButtonClose"));
        EXPECT_EQ(bool(WaitFor<PopupSocialFriendInvite>(3)), isShort);
        ASSERT_TRUE(ComeToRest());
    }
}

TEST_F(PopupStoreTest, OpensTheDiamondsTabIfSpentElsewhere) {
    Start();
    ASSERT_TRUE(OpenStore(StoreGroup::Treats));
    Server().Items.SetQuantity(UserId(), Diamonds, 1);
    ASSERT_TRUE(TapOn("com.itemtx.treats10/ButtonBuy") && WaitFor<PopupStore>() && WaitForTiles());
    EXPECT_EQ(Store().ActiveGroup(), StoreGroup::Diamonds);
    EXPECT_EQ(Network.Count("/runitx"), 1);
}

TEST_F(PopupStoreTest, SellsTreatsInAMatchAndClosesAtItsEnd) {
    Start({.Items = {{Treats, 0}}});
    ASSERT_TRUE(BeginMatch(1) && TapOn("DiamondButton") && WaitForTiles());
    ASSERT_TRUE(TapOn("com.itemtx.treats5/ButtonBuy"));
    ASSERT_TRUE(PlayUntil([&] { return Owned(Treats) == 5 && BingoService::Screen->ScreenCount() == 0; }));
    PlayFor(1);
    EXPECT_EQ(Find("TreatConsumeAnimation/Quantity").Find<Label>()->Caption, "5");

    ASSERT_TRUE(TapOn("CurrencyButton") && WaitForTiles());
    SkipTime(72h);  // a sale begins
    PlayFor(2);
    EXPECT_TRUE(Store().IsPushed()) << "the player may need it now";
    ASSERT_TRUE(EndMatch(1));
    EXPECT_FALSE(Store().IsPushed());
    EXPECT_EQ(Owned(Treats), Stored(Treats));
    EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
}

TEST_F(PopupStoreTest, MatchEndClosesAnOpenOffer) {
    Start({.Progress = 3});
    ASSERT_TRUE(BeginMatch(1) && OpenStore());
    Find("postLoadSale").Find<IBingoStoreItem>()->OnButtonActivate();
    ASSERT_TRUE(WaitFor<PopupOfferMultiple>() && EndMatch(1));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1);
}

TEST_F(PopupStoreTest, MatchEndWaitsForAnAdvertAndItsReward) {
    Start({.Progress = 1});
    ASSERT_TRUE(BeginMatch(1));
    const std::int64_t before = Stored(Diamonds);
    constexpr int Found = 20;
    BingoService::Inventory->AddQuantity(Diamonds, Found);
    ASSERT_TRUE(OpenStore() && TapOn("BingoStoreItemWatchAd/ButtonBuy") && Play("wait Finish"));
    DecideMatch(0);
    PlayFor(15);
    EXPECT_FALSE(Top<PopupPostGameplay>());

    ASSERT_TRUE(TapOn("Finish") && TapOn("Popup_RedeemSuccess/ButtonOk"));
    EXPECT_EQ(Owned(Diamonds), before + Found + 10);
    ASSERT_TRUE(WaitFor<PopupPostGameplay>());
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1);
    EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
}

TEST_F(PopupStoreTest, LimitsAdvertRewardsPerDay) {
    Start();
    EXPECT_TRUE(Shows("Free")) << "the button of the store";
    ASSERT_TRUE(OpenStore());
    for (int count = 1; count <= 5; ++count) {
        ASSERT_TRUE(TapOn("BingoStoreItemWatchAd/ButtonBuy") && TapOn("Finish"));
        ASSERT_TRUE(TapOn("Popup_RedeemSuccess/ButtonOk") && WaitForTiles());
        EXPECT_EQ(Owned(Diamonds), 240 + 10 * count);
    }
    EXPECT_EQ(Stored(Diamonds), 290);
    EXPECT_THAT(Tiles(Store().ShelfDiamonds), Not(Contains("BingoStoreItemWatchAd")));

    // The limit also holds on another device, but each player has a separate one.
    for (const auto key : {BingoFyber::DayLastKey, BingoFyber::DayCountKey})
        BingoService::Preferences->Unset(key);
    Restart();
    EXPECT_FALSE(Shows("Free"));
    ASSERT_TRUE(OpenStore());
    EXPECT_THAT(Tiles(Store().ShelfDiamonds), Not(Contains("BingoStoreItemWatchAd")));
    EraseServer();
    Restart();
    ASSERT_TRUE(OpenStore());
    EXPECT_THAT(Tiles(Store().ShelfDiamonds), Contains("BingoStoreItemWatchAd"));
}

TEST_F(PopupStoreTest, PaysForALikeOnce) {
    constexpr auto Like = "BingoStoreItemFacebookLike";
    Start();
    ASSERT_TRUE(OpenStore());
    Find(Like).Find<IBingoStoreItem>()->OnButtonActivate();
    ASSERT_TRUE(PlayUntil([] { return !Top<PopupStore>(); }));
    EXPECT_THAT(Outside.Opened, testing::SizeIs(1)) << "the game's page";
    ASSERT_TRUE(OpenStore());
    EXPECT_THAT(Tiles(Store().ShelfDiamonds), Not(Contains(Like)));
    Restart();
    EXPECT_EQ(Owned(Diamonds), 245);
}

TEST_F(PopupStoreTest, ReportsAnAdvertRewardThatCantBeClaimed) {
    Start();
    Network.Refuse("/iap/claimEscrowRewards").Times = NetworkTest::Always;
    ASSERT_TRUE(OpenStore() && TapOn("BingoStoreItemWatchAd/ButtonBuy") && TapOn("Finish"));
    ASSERT_TRUE(WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows(BingoService::Localization->Get("Warning_Ad_TryAgain")));
    ASSERT_TRUE(TapOn("ButtonOk"));
    PlayFor(0.2);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1) << "there is nothing more to wait for";
}

TEST_F(PopupStoreTest, KeepsItsTilesBetweenVisits) {
    Start();
    ASSERT_TRUE(OpenStore());
    const Ref<SceneObject> tile = Store().ShelfDiamonds->Tiles->Items().at(0);
    BingoPopup::CloseStore();
    BingoPopup::ShowDefaultStore();
    EXPECT_FALSE(Store().IsLoading());
    PlayFor(1);
    EXPECT_TRUE(tile && tile->IsActive());
}

TEST_F(PopupStoreTest, SalesBeginAndEndWhileTheGameRuns) {
    Start();
    ASSERT_TRUE(OpenStore());
    SkipTime(72h);  // Saturday
    PlayFor(2);
    EXPECT_FALSE(Store().IsPushed()) << "its prices are outdated";
    EXPECT_EQ(Find("LabelBanner").Find<Label>()->Caption, "Sale");

    ASSERT_TRUE(OpenStore(StoreGroup::Treats));
    EXPECT_TRUE(Shows("Saturday Sale") && Shows("-20%") && Shows("136") && Shows("170"));
    EXPECT_EQ(Awning(), "store-awning-sale");
    EXPECT_TRUE(Game->Stage().Find("Lanterns"));

    BingoPopup::CloseStore();
    BingoService::Preferences->Set("locale", "es-MX");
    ASSERT_TRUE(OpenStore());
    EXPECT_TRUE(Shows("Gran rebaja"));
    BingoService::Preferences->Set("locale", "en-US");

    SkipTime(48h);
    PlayFor(2);
    ASSERT_TRUE(OpenStore(StoreGroup::Treats));
    EXPECT_FALSE(Shows("Saturday Sale") || Shows("-20%") || Game->Stage().Find("Lanterns"));
    EXPECT_EQ(Awning(), "store-awning");
    EXPECT_EQ(Find("Wall").Find<Sprite>()->Tint, Colour());
}

TEST_F(PopupStoreTest, ShowsASaleThatBeganDuringAnAdvert) {
    Start();
    ASSERT_TRUE(OpenStore() && TapOn("BingoStoreItemWatchAd/ButtonBuy") && Play("wait Finish"));
    SkipTime(72h);
    PlayFor(2);
    ASSERT_TRUE(TapOn("Finish") && TapOn("Popup_RedeemSuccess/ButtonOk"));
    ASSERT_TRUE(WaitForTiles());
    EXPECT_TRUE(Shows("17,500"));
    EXPECT_EQ(Owned(Diamonds), 250);
}

TEST_F(PopupStoreTest, AnnouncesASaleOnArrival) {
    Start();
    SkipTime(72h);
    Launch();
    ASSERT_TRUE(WaitFor<PopupStoreInterstitial>());
    EXPECT_TRUE(Shows("Saturday Sale") && Shows("Ends in 11:59:"));
    ASSERT_TRUE(TapOn("ButtonStore") && WaitForTiles());
    EXPECT_TRUE(Shows("17,500"));
    ASSERT_TRUE(ComeToRest());
    EXPECT_EQ(Find("LabelBanner").Find<Label>()->Caption, "Sale");
}

TEST_F(PopupStoreTest, SkipsInvalidPacksOfACatalog) {
    AlterCatalogs([](CatalogEntryDto& catalog) {
        if (catalog.name == "treats") {
            catalog.meta = R"({"style": "../Builtin/Data/Config"})";
            catalog.items[0].isVisible = false;
        }
        if (catalog.name != "diamonds")
            return;
        catalog.meta = R"({"style": "Style_Gone"})";
        catalog.items[0].itemTx_id = 987654;
        catalog.items[1].productId = "com.zarn.bingo.unknown";
        catalog.items[2].meta = "{broken";
        catalog.items[3].isVisible = false;
    });
    Start();
    ASSERT_TRUE(OpenStore());
    const std::vector<std::string> tiles = Tiles(Store().ShelfDiamonds);
    EXPECT_THAT(tiles, IsSupersetOf({"diamonds1100", "diamonds2400", "diamonds6500"}));
    for (const char* const name : {"diamonds100", "diamonds500", "unknown"})
        EXPECT_THAT(tiles, Not(Contains(name)));
    EXPECT_THAT(Tiles(Store().ShelfTreats), Contains("treats5"));
    EXPECT_EQ(Awning(), "store-awning");
    for (const char* const name : {"diamonds100", "unknown", "diamonds1100", "Style_Gone"})
        EXPECT_THAT(Logged.Texts, Contains(AllOf(HasSubstr("catalog diamonds"), HasSubstr(name))));
    EXPECT_THAT(Logged.Texts, Contains(AllOf(HasSubstr("../Builtin"), HasSubstr("refused"))));
}

TEST_F(PopupStoreTest, AShelfWithoutACatalogHasNoPacks) {
    Settings.Config["Catalog_StoreHardDefault"] = R"("")";
    Start();
    ASSERT_TRUE(OpenStore());
    EXPECT_THAT(Tiles(Store().ShelfDiamonds), AllOf(Not(IsEmpty()), Each(StartsWith("BingoStoreItem"))));
    EXPECT_THAT(Tiles(Store().ShelfTreats), Contains("treats5"));
}

TEST_F(PopupStoreTest, OpeningTheStoreRetriesAFailedStart) {
    Network.Refuse("/iap/startIapSystem");
    Start();
    EXPECT_TRUE(OpenStore());
}

TEST_F(PopupStoreTest, ReportsAnEmptyStoreOnce) {
    const std::function<void()> troubles[] = {[&] { Network.Refuse("/iap/startIapSystem").Times = 2; },
                                              [&] { Settings.Config["standin.Store"] = "critical"; }};
    for (const auto& cause : troubles) {
        cause();
        Start();
        BingoPopup::ShowDefaultStore();
        ASSERT_TRUE(WaitFor<PopupMessage>());
        EXPECT_TRUE(Shows(BingoService::Localization->Get("Popup_Store_NoItems")));
        ASSERT_TRUE(TapOn("ButtonOk"));
        PlayFor(2);
        EXPECT_TRUE(Top<PopupStore>());
        EXPECT_FALSE(Store().Spinner->IsActive());
    }
}

TEST_F(PopupStoreTest, WaitsForLateCatalogs) {
    Network.Delay("/iap/startIapSystem", 20);
    Start();
    BingoPopup::ShowDefaultStore();
    PlayFor(1);
    EXPECT_TRUE(Store().Spinner->IsActive());
    ASSERT_TRUE(WaitForTiles());
    EXPECT_TRUE(Shows("$0.99"));
}

}  // namespace bingo
