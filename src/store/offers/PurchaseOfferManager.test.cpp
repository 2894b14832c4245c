#include "store/offers/PurchaseOfferManager.h"

#include "app/settings/BingoPreferences.h"
#include "online/request/TamperProofing.h"
#include "player/ClientManager.h"
#include "player/InventoryTools.h"
#include "server/AllServices.h"
#include "store/offers/OfferPopups.h"
#include "store/offers/PopupInsufficientFunds.h"
#include "store/screen/StoreTest.h"
#include "store/screen/StoreTiles.h"
#include "ui/BingoPopup.h"

namespace bingo {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using Type = PurchaseOfferType;
using namespace std::chrono_literals;

class OfferTest : public StoreTest {
  protected:
    static PurchaseOfferManager& Offers() { return *BingoService::OfferManager; }

    // Returns the popup shown after each of `count` matches, or "" for none.
    std::vector<std::string> OffersAfterMatches(int count) {
        std::vector<std::string> names;
        for (int match = 0; match < count; ++match) {
            Offers().UpdatePostGameTracking();
            Popup* const popup = Offers().ShowPostGameplayOffer();
            names.emplace_back(popup ? popup->ClassName() : "");
            if (popup)
                popup->Close();
        }
        return names;
    }
    void StartWithoutProgression(const Quantities& items) {
        Settings.Config["Catalog_OfferProgression"] = R"("")";
        Start({.Progress = 3, .Items = items});
    }
};

TEST_F(OfferTest, NewcomersSeeNoOffers) {
    Start({.Progress = 2, .Items = {{Diamonds, 0}}});
    EXPECT_FALSE(Offers().ShowPostLoadOffer());
    EXPECT_THAT(OffersAfterMatches(3), ElementsAre("", "", ""));
    EXPECT_FALSE(Game->Stage().Find("ButtonOpenPopup"));
}

TEST_F(OfferTest, LowFundsOffersBeginBeforeOthers) {
    Settings.Config["Offers_MinProgress"] = "14";
    Start({.Progress = 3, .Items = {{Diamonds, 0}}});
    EXPECT_THAT(OffersAfterMatches(2), ElementsAre("PopupOfferLowFunds", "PopupOfferLowFunds"));
    EXPECT_FALSE(Offers().HasValidOffer(Type::PostProgression));
}

TEST_F(OfferTest, SettingDisablesOffersOnArrival) {
    Settings.Config["Offers_PostLoad"] = "0";
    Start({.Progress = 3});
    EXPECT_FALSE(Offers().ShowPostLoadOffer());
    EXPECT_TRUE(Shows("23:59:"));
    SkipTime(1h);
    Restart();
    EXPECT_TRUE(Shows("22:59:")) << "the countdown also runs before the offer is opened";
    ASSERT_TRUE(TapOn("ButtonOpenPopup") && WaitFor<PopupOfferStarter>() && ComeToRest());
    SkipTime(23h);
    PlayFor(2);
    EXPECT_TRUE(Shows("00:59:")) << "the next offer takes over the button";
}

TEST_F(OfferTest, FailedPurchasesKeepTheStarter) {
    Start({.Progress = 3, .Items = {{Diamonds, 0}, {Treats, 0}}});
    EXPECT_TRUE(Shows("23:59:"));
    for (const char* const answer : {"Cancel", "Fail"}) {
        ASSERT_TRUE(TapOn("ButtonOpenPopup") && WaitFor<PopupOfferStarter>());
        EXPECT_TRUE(Shows("Worth $3.99") && Shows("-75%") && Shows("One time only") && Shows("Treats"));
        EXPECT_EQ(Face("ButtonBuy"), "$0.99");
        ASSERT_TRUE(TapOn("ButtonBuy") && TapOn(answer) && ComeToRest());
    }
    EXPECT_FALSE(Offers().HasPendingPurchase("com.zarn.bingo.offer.starter"));
    ASSERT_TRUE(TapOn("ButtonOpenPopup") && WaitFor<PopupOfferStarter>() && TapOn("ButtonBuy") &&
                TapOn("Pay"));
    ASSERT_TRUE(CloseSuccess() && CloseSuccess() && ComeToRest());
    EXPECT_TRUE(Shows("00:59:")) << "the next offer has taken over the button";

    Restart();
    EXPECT_EQ(Owned(Diamonds), 450);
    EXPECT_EQ(Owned(Treats), 20);
    EXPECT_FALSE(Offers().HasValidOffer(Type::PostLoadStarter));
}

TEST_F(OfferTest, ShowsTheStarterOnArrivalUntilItExpires) {
    Start({.Progress = 3});
    SkipTime(23h);
    Launch();
    ASSERT_TRUE(WaitFor<PopupOfferStarter>());
    EXPECT_TRUE(Shows("00:59:"));

    SkipTime(1h);
    ASSERT_TRUE(TapOn("ButtonBuy") && WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows("This offer has ended"));
    ASSERT_TRUE(TapOn("ButtonOk") && WaitForTiles() && ComeToRest());
    Restart();
    SkipTime(-24h);  // setting the clock back doesn't revive the offer
    EXPECT_FALSE(Offers().HasValidOffer(Type::PostLoadStarter));
}

TEST_F(OfferTest, LateCatalogsDontInterruptAMatch) {
    Network.Delay("/iap/startIapSystem", 15);
    Start({.Progress = 3});
    ASSERT_TRUE(BeginMatch(1));
    PlayFor(15);
    EXPECT_TRUE(BingoService::Purchasing->IsAvailable());
    EXPECT_FALSE(BingoService::Screen->GetScreen<PopupOfferStarter>());
}

TEST_F(OfferTest, EachAccountHasItsOwnOffers) {
    Settings.Config["Offers_MinProgress"] = "0";
    Start();
    SkipTime(48h);
    ASSERT_FALSE(Offers().HasValidOffer(Type::PostLoadStarter));
    Offers().UserState.SaveState();

    BingoService::ClientManager->PassOverStoredAccount();
    BingoService::Navigation->LogIn(WrapperType::Undefined);
    ASSERT_TRUE(WaitFor<PopupOfferStarter>());
    EXPECT_TRUE(Shows("23:59:"));
}

TEST_F(OfferTest, CountsAPurchaseThatArrivesAfterARestart) {
    for (const auto lose : {&NetworkTest::LoseRequest, &NetworkTest::LoseResponse}) {
        Kill();
        EraseServer();
        Start({.Progress = 3});
        (Network.*lose)("/iap/verify").Times = NetworkTest::Always;
        Offers().ShowOffer(Type::PostLoadStarter);
        ASSERT_TRUE(TapOn("ButtonBuy") && TapOn("Pay") && WaitFor<PopupPurchaseFailure>());
        EXPECT_TRUE(Shows("On its way") && !Shows("Try"));
        ASSERT_TRUE(ComeToRest());
        EXPECT_TRUE(Offers().HasValidOffer(Type::PostLoadStarter));

        Network.Mend();
        Launch();
        EXPECT_TRUE(WaitFor<PopupOfferItem>()) << "the next offer, not the starter again";
        EXPECT_FALSE(Offers().HasValidOffer(Type::PostLoadStarter));
    }
}

TEST_F(OfferTest, CountsAPurchaseOnlyOnce) {
    Settings.Config["Catalog_OfferStarter"] = R"("")";
    StartWithoutProgression({});
    Network.LoseRequest("/iap/verify").Times = NetworkTest::Always;
    Offers().ShowOffer(Type::PostLoadSale);
    ASSERT_TRUE(TapOn("SecondPack/ButtonBuy") && TapOn("Pay") && WaitFor<PopupPurchaseFailure>());

    Network.Mend();
    Launch();
    // The purchase has arrived, but is only shown after this offer.
    ASSERT_TRUE(TapOn("SecondPack/ButtonBuy") && TapOn("Cancel") && CloseSuccess() && ComeToRest());
    EXPECT_EQ(Offers().UserState.GetCount(Type::PostLoadSale, "purchaseCount"), 1);
}

TEST_F(OfferTest, CountsAPurchaseBeforeItsPopupCloses) {
    Start({.Progress = 3});
    Offers().ShowOffer(Type::PostLoadStarter);
    ASSERT_TRUE(TapOn("ButtonBuy") && TapOn("Pay") && WaitFor<PopupPurchaseSuccess>());
    Restart();
    EXPECT_FALSE(Offers().HasValidOffer(Type::PostLoadStarter));
}

TEST_F(OfferTest, StoreShowsTheStandingOffers) {
    Start({.Progress = 2});
    ASSERT_TRUE(OpenStore());
    const Ref<StoreShelf> shelf = Top<PopupStore>()->ShelfDiamonds;
    EXPECT_THAT(Tiles(shelf), testing::Not(Contains("postLoadStarter")));
    Server().Db.Transact([&] { WinRoomsUpTo(Server(), UserId(), 3); });
    Give({});
    ASSERT_TRUE(ComeToRest() && OpenStore());
    EXPECT_THAT(Tiles(shelf), testing::IsSupersetOf({"postLoadStarter", "postProgression", "postLoadSale"}));

    const auto scrollToEnd = [&] { shelf->Scroll->MoveBy({-148, 0}); };
    SkipTime(1h);
    scrollToEnd();
    ASSERT_TRUE(TapOn("postProgression/ButtonBuy") && WaitFor<PopupMessage>());
    ASSERT_TRUE(TapOn("ButtonOk") && WaitForTiles());
    EXPECT_THAT(Tiles(shelf), testing::Not(Contains("postProgression")));

    scrollToEnd();
    ASSERT_TRUE(TapOn("postLoadSale/ButtonBuy") && WaitFor<PopupOfferMultiple>());
    EXPECT_TRUE(Shows("Ends in 10:59:") && Shows("A treasure"));
    const std::int64_t before = Owned(Diamonds);
    ASSERT_TRUE(TapOn("SecondPack/ButtonBuy") && TapOn("Pay") && CloseSuccess() && WaitForTiles());
    EXPECT_EQ(Owned(Diamonds), before + 1650);
}

TEST_F(OfferTest, StoreSellsEachOfferUpToItsLimit) {
    Settings.Config["standin.Payment"] = "pay";
    Start({.Progress = 3, .Items = {{Diamonds, 0}, {Treats, 0}}});
    std::int64_t diamonds = 0, treats = 0;
    for (const auto& [offer, pack, newDiamonds, newTreats] :
         {std::tuple(Type::PostLoadStarter, "", 450, 20),
          {Type::PostProgression, "", 1000, 40},
          {Type::PostLoadSale, "ThirdPack/ButtonBuy", 3600, 0},
          {Type::PostLoadSale, "FirstPack/ButtonBuy", 750, 0},
          {Type::PostLoadSale, "SecondPack/ButtonBuy", 1650, 0}}) {
        SCOPED_TRACE(newDiamonds);
        ASSERT_TRUE(OpenStore());
        Find(offer).Find<IBingoStoreItem>()->OnButtonActivate();
        ASSERT_TRUE((offer != Type::PostLoadSale || TapOn(pack)) && WaitFor<PopupPurchaseSuccess>());
        Restart();
        EXPECT_EQ(Owned(Diamonds), diamonds += newDiamonds);
        EXPECT_EQ(Owned(Treats), treats += newTreats);
    }
    EXPECT_EQ(Offers().GetPriorityOfferType(), "") << "all are sold out";
}

TEST_F(OfferTest, ProgressionOfferLastsAnHour) {
    Start({.Progress = 3});
    ASSERT_TRUE(PlayMatch(2, 1) && TapOn("Popup_PostGameplay/ButtonClose"));
    ASSERT_TRUE(WaitFor<PopupOfferItem>());
    EXPECT_TRUE(Shows("Trail pack") && Shows("Ends in 00:59:"));
    ASSERT_TRUE(ComeToRest());
    SkipTime(1h);
    EXPECT_THAT(OffersAfterMatches(3), ElementsAre("", "", "")) << "and no help after a win";
}

TEST_F(OfferTest, OffersHelpEveryThirdMatchWithoutAWin) {
    StartWithoutProgression({});
    EXPECT_THAT(OffersAfterMatches(4), ElementsAre("", "", "PopupOfferItem", ""));
    Restart();
    EXPECT_THAT(OffersAfterMatches(2), ElementsAre("", "PopupOfferItem"));
}

TEST_F(OfferTest, AWinEndsARowOfDefeats) {
    StartWithoutProgression({});
    const auto isHelped = [] {
        if (!Top<PopupOfferItem>())
            BackOut();  // other popups may come first
        return Top<PopupOfferItem>() != nullptr;
    };
    std::vector<bool> helped;
    for (const int stars : {0, 1, 0, 0, 0}) {
        ASSERT_TRUE(PlayMatch(1, stars));
        helped.push_back(bool(PlayUntil(isHelped, 10)));
        ASSERT_TRUE(ComeToRest());
    }
    EXPECT_THAT(helped, ElementsAre(false, false, false, false, true));
}

TEST_F(OfferTest, OffersDiamondsWhenTheyRunLow) {
    Settings.Config["Catalog_OfferHelp"] = R"("")";
    StartWithoutProgression({});
    const int cost = -BingoService::InventoryTools->GetMatchCostFromTxProgram(4, 2)->outChangeQuantity;
    Give({{Diamonds, 2 * cost}});
    EXPECT_THAT(OffersAfterMatches(2), ElementsAre("", ""));
    Give({{Diamonds, cost - 1}});
    EXPECT_THAT(OffersAfterMatches(2), ElementsAre("PopupOfferLowFunds", "PopupOfferLowFunds"));
}

TEST_F(OfferTest, LowTreatsOfferIncludesAnAffordablePack) {
    StartWithoutProgression({{Diamonds, 28}, {Treats, 3}});
    EXPECT_THAT(OffersAfterMatches(3), ElementsAre("", "", "PopupOfferItem")) << "3 treats are enough";
    Give({{Treats, 2}});
    OffersAfterMatches(2);
    Offers().UpdatePostGameTracking();
    ASSERT_TRUE(Offers().ShowPostGameplayOffer() && WaitFor<PopupOfferLowFunds>());
    EXPECT_TRUE(Shows("Treats running low?"));
    const PackDisplay& first = *Top<PopupOfferLowFunds>()->Packs[0];
    EXPECT_EQ(first.Price->Caption, "28");
    EXPECT_FALSE(first.Discount->IsRunning()) << "the store's own pack is no cheaper here";
    EXPECT_EQ(Face("SecondPack"), "treat 25 diamond 50 Best value -20% A treasure");

    ASSERT_TRUE(TapOn("SecondPack/ButtonBuy") && WaitForTiles() && TapOn("Popup_Store/ButtonClose"));
    ASSERT_TRUE(WaitFor<PopupOfferLowFunds>() && TapOn("FirstPack/ButtonBuy") && CloseSuccess());
    EXPECT_EQ(Stored(Treats), 12);
    EXPECT_EQ(Stored(Diamonds), 0);
}

TEST_F(OfferTest, NewCatalogReplacesAnyOfferButTheStarter) {
    Start({.Progress = 3});
    ASSERT_TRUE(Offers().ShowOffer(Type::PostProgression));
    Settings.Config["Catalog_OfferProgression"] = Settings.Config["Catalog_OfferStarter"] = R"("offer-help")";
    Restart();
    EXPECT_EQ(Offers().GetOffer(Type::PostLoadStarter)->Catalog.name, "offer-starter");
    EXPECT_TRUE(Offers().HasValidOffer(Type::PostProgression));
    EXPECT_FALSE(Offers().GetOfferExpiryForType(Type::PostProgression));
    EXPECT_TRUE(Offers().UserState.HasExpired("offer-progression"));
}

TEST_F(OfferTest, SkipsInvalidCatalogs) {
    const std::map<std::string, std::string> metas{
        {"offer-starter", "{broken"},
        {"offer-progression", R"({"offer": {}})"},
        {"offer-low-diamonds", R"({"offer": {"frequency": 0}, "popup": {}})"},
        {"offer-low-treats", R"({"offer": {"endDate": "soon"}, "popup": {}})"},
        {"offer-help", ""}};
    AlterCatalogs([&](CatalogEntryDto& catalog) {
        if (metas.contains(catalog.name))
            catalog.meta = metas.at(catalog.name);
        if (catalog.name == "offer-sale")
            catalog.meta =
                R"({"offer": {"endDate": "2027-01-06T14:00:00", "frequency": 2.0}, "popup": {"bonus": 7}})";
    });
    Start({.Progress = 3});
    for (const auto& [name, meta] : metas)
        EXPECT_THAT(Logged.Texts, Contains(AllOf(HasSubstr(name), HasSubstr("not offered"))));
    EXPECT_EQ(Offers().GetPriorityOfferType(), Type::PostLoadSale);
    SkipTime(2h);
    EXPECT_EQ(Offers().GetPriorityOfferType(), "");
}

TEST_F(OfferTest, SkipsCatalogsWithoutPacks) {
    AlterCatalogs([](CatalogEntryDto& catalog) {
        if (catalog.name == "offer-starter")
            catalog.items.clear();
    });
    Start({.Progress = 3});
    ASSERT_TRUE(Offers().ShowPostLoadOffer());
    EXPECT_TRUE(WaitFor<PopupOfferItem>()) << "the next offer takes its place";
}

TEST_F(OfferTest, ShippedCatalogsNameExistingTexts) {
    Start();
    const auto expectText = [](const Value& value) {
        const std::string key = value.ValueOr("");
        EXPECT_TRUE(key.empty() || BingoService::Localization->Has(key)) << key;
    };
    for (const ServerPack& pack : Server().Content->Tables.Packs)
        expectText(pack.Meta["bannerKey"]);
    for (const ServerCatalog& catalog : Server().Content->Tables.Catalogs) {
        const Value& popup = catalog.Meta["popup"];
        expectText(popup["titleKey"]);
        expectText(popup["subtitleKey"]);
        for (const char* const list : {"bannerKey", "footerKey"})
            if (const auto* const keys = popup[list].As<List<Value>>())
                std::ranges::for_each(*keys, expectText);
    }
}

TEST_F(OfferTest, OffersTheFirstPackAboveTheShortfall) {
    AlterCatalogs([](CatalogEntryDto& catalog) {
        const std::set<Text> kept{"com.zarn.bingo.diamonds100", "com.zarn.bingo.diamonds500",
                                  "com.zarn.bingo.diamonds14000"};
        if (catalog.name == "diamonds")
            std::erase_if(catalog.items, [&](const auto& pack) { return !kept.contains(pack.productId); });
    });
    Start({.Items = {{Diamonds, 50}}});
    const auto packsFor = [&](std::int64_t needed) {
        auto& popup =
            BingoPopup::Show<PopupInsufficientFunds>([&](auto& it) { it.SetupFromQuantity(needed); });
        popup.Close();
        return popup.StoreItemMin->First->Quantity->Caption + " " +
               popup.StoreItemLarge->First->Quantity->Caption;
    };
    EXPECT_EQ(packsFor(10), "100 500");
    EXPECT_EQ(packsFor(150), "500 14,000");
    EXPECT_EQ(packsFor(9000), "14,000 14,000");
    EXPECT_EQ(packsFor(99000), "100 14,000");

    constexpr std::int64_t EightyTreats = 10026;
    BingoPopup::Show<PopupInsufficientFunds>([](auto& it) { it.SetupFromItemTx(EightyTreats); });
    ASSERT_TRUE(TapOn("StoreItemMin/ButtonBuy") && TapOn("Pay") && CloseSuccess());
    EXPECT_EQ(Owned(Diamonds), 550);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
}

TEST(PurchaseOfferUserState, KeepsUsersApartAndSurvivesDamage) {
    BingoPreferences preferences;
    const TamperProofing signer("secret");
    PurchaseOfferUserState state(preferences, signer);
    state.LoadState("7");
    EXPECT_EQ(preferences.Get<Text>("offerUserState").substr(16), "{}");
    EXPECT_EQ(preferences.Get<Text>("offerUserExpired").substr(16), "[]");

    state.UpdateValue("postGameHelp", "frequencyCount", 3);
    state.AddToExpired("old");
    state.AddToExpired("old");
    state.SaveState();
    state.LoadState("7");
    EXPECT_EQ(state.GetCount("postGameHelp", "frequencyCount"), 3);
    EXPECT_EQ(preferences.Get<Text>("offerUserExpired").substr(16), R"(["old"])");

    std::string edited = preferences.Get<Text>("offerUserState");
    edited[edited.rfind('3')] = '4';
    preferences.Set("offerUserState", edited);
    state.LoadState("7");
    state.LoadState("7");
    EXPECT_EQ(state.GetCount("postGameHelp", "frequencyCount"), 0);
    EXPECT_TRUE(state.HasExpired("old"));

    state.LoadState("8");
    EXPECT_FALSE(state.HasExpired("old"));
}

}  // namespace bingo
