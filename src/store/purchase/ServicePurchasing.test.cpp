#include "map/PopupPostGameplay.h"
#include "online/records/BnBatch.h"
#include "online/records/BnStart.h"
#include "platform/sdk/AdvertSdk.h"
#include "player/ClientManager.h"
#include "player/IBingoInventory.h"
#include "player/RunItemTxOperation.h"
#include "store/purchase/ClaimFlows.h"
#include "store/purchase/PurchaseTest.h"
#include "store/screen/PopupStore.h"
#include "ui/StandardPopups.h"

namespace bingo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum TransactionResult;

constexpr auto StartCall = "/iap/startIapSystem", Claim = "/iap/claimEscrowRewards";

class PurchasingTest : public PurchaseTest {
  protected:
    Result Run(Routine<> routine) {
        return PlayUntil([&] { return !routine.Advance(); });
    }
    void AlterCatalog(const char* name, std::function<void(CatalogEntryDto&)> change) {
        Network.Alter<StartIapSystemRequest>([=](StartIapSystemResponse& response) {
            change(
                *std::ranges::find(response.catalogsResponse->catalogs, Text(name), &CatalogEntryDto::name));
        });
    }
    static IapManager& Manager() { return *BingoService::IapManager; }
};

// --- Buying ---

TEST_F(PurchasingTest, TheDialogPaysCancelsAndFails) {
    Settings.Config.erase("standin.Payment");
    Boot();
    for (const std::string button : {"Cancel", "Fail", "Pay"}) {
        Begin();
        ASSERT_TRUE(Play("wait \"$0.99\""));
        ASSERT_TRUE(TapOn("StandInDialog/" + button));
        ASSERT_TRUE(FinishPurchase());
        EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    }
    EXPECT_THAT(Popups, ElementsAre(Failed, Success));
    EXPECT_THAT(Handled, ElementsAre(CANCELLED, FAILED, SUCCESS));
    ExpectPaid(1);
}

TEST_F(PurchasingTest, ThePurchaseAfterACancelledOneLeavesNothingOpen) {
    Settings.Config.erase("standin.Payment");
    Boot();
    Begin(Pack, [this](const Transaction&) { Begin(); });
    ASSERT_TRUE(TapOn("StandInDialog/Cancel") && TapOn("StandInDialog/Pay") && FinishPurchase());
    EXPECT_TRUE(ComeToRest());
}

TEST_F(PurchasingTest, WaitingPopupDoesntHideAnEarlierOutcome) {
    Boot();
    Begin();
    ASSERT_TRUE(WaitFor<PopupPurchaseSuccess>());
    Begin();  // as if bought in a popup above the outcome
    ASSERT_TRUE(FinishPurchase());
    ExpectPaid(2);
}

TEST_F(PurchasingTest, OutcomesLeaveOtherWaitingPopupsOpen) {
    Boot();
    Network.LoseRequest(Verify);
    ASSERT_TRUE(Buy());
    const BingoPopup::WaitingPopup ofAnAdvert;
    Manager().RetryPendingTransactions();
    ASSERT_TRUE(WaitFor<PopupPurchaseSuccess>());
    PressBack();
    EXPECT_TRUE(WaitFor<PopupWait>(1));
}

TEST_F(PurchasingTest, MixedPackShowsAPopupForEachCurrency) {
    Boot();
    ASSERT_TRUE(Buy("com.zarn.bingo.offer.starter"));
    EXPECT_THAT(Popups, ElementsAre(Success, Success));
    EXPECT_THAT(Handled, ElementsAre(SUCCESS));
    EXPECT_EQ(Owned(Treats), 30);
}

TEST_F(PurchasingTest, ReportsRefusedTreatsAsAFailure) {
    Boot();
    Give({{Diamonds, 29}});
    for (const bool isEnough : {true, false}) {
        EXPECT_EQ(Purchasing().HasSufficientFunds(*Manager().GetUncatalogedPurchaseItemBySKU(TreatPack)),
                  isEnough);
        ASSERT_TRUE(Buy(TreatPack));
    }
    EXPECT_THAT(Handled, ElementsAre(SUCCESS, FAILED));
    EXPECT_EQ(Owned(Diamonds), 14);
    EXPECT_EQ(Owned(Treats), 15);
}

TEST_F(PurchasingTest, LostResponseIsntReportedAsAFailure) {
    Boot();
    Network.Refuse("/runitx");
    ASSERT_TRUE(Buy(TreatPack));
    Network.LoseResponse("/runitx");
    ASSERT_TRUE(Buy(TreatPack));
    Network.Refuse("/runitx", ApplicationCode::HttpServerGatewayTimeout);
    ASSERT_TRUE(Buy(TreatPack));
    EXPECT_THAT(Popups, ElementsAre(Failed, "No answer", "No answer"));
}

TEST_F(PurchasingTest, TreatsReachAMatchDespiteALostResponse) {
    Boot();
    ASSERT_TRUE(BeginMatch(1));
    BingoService::Inventory->AddQuantity(Treats, -3);
    Network.LoseResponse("/runitx");
    ASSERT_TRUE(Buy(TreatPack));
    EXPECT_THAT(Popups, ElementsAre("No answer"));
    EXPECT_TRUE(PlayUntil([this] { return Owned(Treats) == 10 - 3 + 5; }, 2));
}

TEST_F(PurchasingTest, AppliesMatchChangesOnceDespiteALostResponse) {
    Boot();
    ASSERT_TRUE(BeginMatch(1));
    const std::int64_t before = Stored(Diamonds);
    BingoService::Inventory->AddQuantity(Treats, -3);
    BingoService::Inventory->AddQuantity(Diamonds, 20);
    Network.LoseResponse("/bnstart/apply");
    ASSERT_TRUE(Buy(TreatPack));
    BingoService::Inventory->AddQuantity(Treats, -1);
    ASSERT_TRUE(EndMatch(0));
    EXPECT_EQ(Stored(Treats), 10 - 3 + 5 - 1);
    EXPECT_EQ(Stored(Diamonds), before + 20 - 15);
    EXPECT_EQ(Owned(Treats), Stored(Treats));
}

TEST_F(PurchasingTest, AppliesMatchChangesOnceDespiteALostReport) {
    Boot();
    std::int64_t treats = 10;
    for (const auto lose : {&NetworkTest::LoseRequest, &NetworkTest::LoseResponse}) {
        ASSERT_TRUE(BeginMatch(1));
        BingoService::Inventory->AddQuantity(Treats, -3);
        (Network.*lose)("/bn/batch/match/report");
        ASSERT_TRUE(EndMatch(0) && ComeToRest());
        ASSERT_TRUE(Buy(TreatPack));  // sends changes that are still unsent
        treats += -3 + 5;
        EXPECT_EQ(Stored(Treats), treats);
        EXPECT_EQ(Owned(Treats), treats);
        EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
    }
}

TEST_F(PurchasingTest, HandlersReceiveOnlyTheirOwnPurchase) {
    Boot();
    Network.LoseRequest(Verify);
    ASSERT_TRUE(Buy());

    Texts delivered;
    Settings.Config["standin.PaymentSeconds"] = "10";
    Begin("com.zarn.bingo.diamonds500", [&](const Transaction& it) { delivered.push_back(it.sku); });
    Manager().RestorePurchases();
    ASSERT_TRUE(WaitFor<PopupPurchaseSuccess>());
    Top<Popup>()->Close();
    PlayFor(2);
    EXPECT_TRUE(Top<PopupWait>());
    EXPECT_TRUE(Purchasing().TransactionInProgress());
    ASSERT_TRUE(FinishPurchase());
    EXPECT_THAT(delivered, ElementsAre("com.zarn.bingo.diamonds500"));
    EXPECT_THAT(Handled, ElementsAre(UNKNOWN, SUCCESS, SUCCESS));
}

TEST_F(PurchasingTest, ExceptionsCloseTheWaitingPopup) {
    struct BrokenInventory : IBingoInventory {
        std::int64_t GetQuantity(std::int64_t) const override { return 0; }
        bool HasQuantity(std::int64_t, std::int64_t) const override { return false; }
        void AddQuantity(std::int64_t, std::int64_t) override {}
        InventoryDelta GetDelta() const override { throw std::runtime_error("before the start"); }
    } broken;
    Boot();
    IBingoInventory& inventory = *BingoService::Inventory;
    BingoService::Inventory = &broken;
    Begin();
    Step();
    BingoService::Inventory = &inventory;
    ASSERT_TRUE(FinishPurchase());

    Begin(Pack, [](const Transaction&) { throw std::runtime_error("after it"); });
    ASSERT_TRUE(FinishPurchase());
    EXPECT_THAT(Handled, ElementsAre(FAILED, SUCCESS));
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    ExpectPaid(1);
}

// --- In a match ---

TEST_F(PurchasingTest, AppliesMatchGainsOnceAndWithinOneLimit) {
    Boot();
    ASSERT_TRUE(BeginMatch(1));
    const std::int64_t before = Stored(Diamonds);
    BingoService::Inventory->AddQuantity(Diamonds, 100);
    ASSERT_TRUE(Buy(TreatPack));
    EXPECT_THAT(Popups, IsEmpty());
    EXPECT_EQ(Stored(Diamonds), before + 100 - 15);

    BingoService::Inventory->AddQuantity(Diamonds, 70);
    ASSERT_TRUE(EndMatch(0));
    EXPECT_EQ(
        Network.LastRequest<BnBatchMatchReportRequest>().ApplyItemInstanceDeltaRequest->Deltas.at(0).Quantity,
        70);
    EXPECT_EQ(Stored(Diamonds), before + 150 - 15);
    EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
}

TEST_F(PurchasingTest, MatchEndClosesTheStoreAndAwaitsThePurchase) {
    Boot();
    ASSERT_TRUE(BeginMatch(1));
    const Ref<Popup> store = &BingoPopup::ShowStore(StoreGroup::Diamonds);
    Settings.Config["standin.PaymentSeconds"] = "20";
    Begin();
    DecideMatch(0);
    PlayFor(15);
    EXPECT_FALSE(store->IsPushed());
    EXPECT_TRUE(Top<PopupWait>());
    ASSERT_TRUE(WaitForRequest(BnBatchMatchReportRequest::Route::Path));
    EXPECT_THAT(Handled, ElementsAre(SUCCESS));
}

TEST_F(PurchasingTest, MatchEndClosesOptionsOpenedAfterAPurchase) {
    Boot();
    ASSERT_TRUE(BeginMatch(1));
    Begin();
    DecideMatch(0);
    ASSERT_TRUE(PlayUntil([] { return !Top<PopupWait>(); }) && TapOn("Options"));
    ASSERT_TRUE(WaitFor<PopupPostGameplay>());
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1);
}

// --- Catalogs ---

TEST_F(PurchasingTest, SalesBeginAndEndWhileTheGameRuns) {
    Boot();
    for (const auto [days, name] : {std::pair(0, "diamonds"), {3, "diamonds-sale"}, {2, "diamonds"}}) {
        SkipTime(std::chrono::days(days));
        PlayFor(1.1);
        EXPECT_EQ(Purchasing().CurrentHardCurrencyCatalogName(), name);
        EXPECT_EQ(Purchasing().CurrentSoftCurrencyCatalogName(), days == 3 ? "treats-sale" : "treats");
        EXPECT_EQ(Purchasing().StoreSaleEnabled(), days == 3);
    }
}

TEST_F(PurchasingTest, NextStartReplacesOutdatedCatalogs) {
    for (const int days : {3, 7}) {  // two Saturdays
        SkipTime(std::chrono::days(days));
        Boot();
        EXPECT_TRUE(Purchasing().StoreSaleEnabled()) << days;
    }
}

TEST_F(PurchasingTest, SaleNeedsBothDatesOrNeither) {
    Settings.Config["Catalog_StoreSoftSale"] = R"("")";
    Settings.Config["Catalog_StoreHardPrimary"] = R"("unknown")";
    for (const auto [meta, name] :
         {std::pair("", "diamonds-sale"),
          {"{broken", "diamonds-sale"},
          {R"({"store":{"saleStartDate":"2020-01-01","saleEndDate":7}})", "diamonds"}}) {
        std::filesystem::remove_all(Data / "localcache");
        AlterCatalog("diamonds-sale", [text = meta](CatalogEntryDto& catalog) { catalog.meta = text; });
        Boot();
        EXPECT_EQ(Purchasing().CurrentHardCurrencyCatalogName(), name) << meta;
        EXPECT_EQ(Purchasing().CurrentSoftCurrencyCatalogName(), "treats") << "they have no sale";
    }
    EXPECT_TRUE(HasLogged("catalog diamonds-sale: its meta is not a JSON object"));
}

TEST_F(PurchasingTest, ReloadsCatalogsIfTheCacheIsDamaged) {
    const auto countSent = [this] {
        return Network.LastResponse<StartIapSystemRequest>().catalogsResponse->catalogs.size();
    };
    Boot();
    const Texts names = Manager().GetAllCatalogNames();
    Boot();
    EXPECT_EQ(countSent(), 0u);
    EXPECT_EQ(Manager().GetAllCatalogNames(), names);

    for (const auto& entry : std::filesystem::recursive_directory_iterator(Data / "localcache"))
        if (entry.is_regular_file())
            std::filesystem::resize_file(entry, 5);
    Boot();
    EXPECT_EQ(countSent(), names.size());
    EXPECT_EQ(Manager().GetAllItemsFromStoreCatalog()->at(0).localizedPriceString, "$0.99");
}

TEST_F(PurchasingTest, SortsItemsByPriority) {
    AlterCatalog("diamonds", [](CatalogEntryDto& catalog) {
        catalog.items = {{.productId = "com.zarn.bingo.unknown", .isVisible = true, .priority = 5},
                         {.productId = Pack, .isVisible = false, .priority = 1},
                         {.productId = TreatPack, .isVisible = true, .priority = 5}};
    });
    Boot();
    const PurchaseCatalogs::Items items = *Manager().GetAllItemsFromCatalog("diamonds");
    ASSERT_EQ(items.size(), 3u);
    EXPECT_EQ(items[0].sku, Pack);
    EXPECT_TRUE(items[0].isVisible);
    EXPECT_TRUE(items[1].localizedPriceString.IsAbsent());
    EXPECT_TRUE(HasLogged("catalog diamonds: the platform's store doesn't know com.zarn.bingo.unknown"));

    Purchasing().BeginIap(items[1]);
    ASSERT_TRUE(FinishPurchase());
    Manager().Purchase("in no catalog", {});
    ASSERT_TRUE(ComeToRest());
    EXPECT_THAT(Popups, ElementsAre(Failed, Failed));
}

TEST_F(PurchasingTest, ThePlatformKnowsEveryPack) {
    Boot();
    EXPECT_EQ(Manager().BillerReadyState(), StoreReadyState::Ready);
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(PurchasingTest, AnotherInitFetchesOnlyIfACatalogIsMissing) {
    Settings.Config["Catalog_OfferHelp"] = R"("")";
    Boot();
    Network.Refuse("/iap/catalogs");
    for (const auto& [more, isThere] :
         {std::pair(Texts(), false), {Texts{"offer-help"}, false}, {Texts{"offer-help"}, true}}) {
        Purchasing().Init(more);
        ASSERT_TRUE(Run(Purchasing().WaitWhileWorking()));
        EXPECT_EQ(Purchasing().IsValidCatalogName("offer-help"), isThere);
    }
    EXPECT_EQ(Network.Count("/iap/catalogs"), 2);
    EXPECT_EQ(Network.Count(StartCall), 1);
}

// --- The start ---

TEST_F(PurchasingTest, FailedStartOnlyDisablesPurchases) {
    Network.Refuse(StartCall);
    Boot();
    EXPECT_TRUE(Purchasing().IsInitialized());
    EXPECT_FALSE(Purchasing().IsAvailable());
    Purchasing().BeginIap({.sku = Pack});
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);
    EXPECT_TRUE(PlayMatch(1, 1));
}

TEST_F(PurchasingTest, DeliversPaidPurchasesDespiteACriticalError) {
    Boot();
    for (const char* mood : {"critical", "silent"}) {
        Network.LoseRequest(Verify);
        ASSERT_TRUE(Buy());
        Settings.Config["standin.Store"] = mood;
        Boot();
        ASSERT_TRUE(Run(Purchasing().WaitWhileWorking()));
        ASSERT_TRUE(ComeToRest());
        EXPECT_FALSE(Purchasing().IsAvailable());
        ASSERT_TRUE(Buy());
        EXPECT_THAT(Popups, ElementsAre(Success, Failed));
        Settings.Config.erase("standin.Store");
        Boot();
    }
    ExpectPaid(2);
}

TEST_F(PurchasingTest, EachAccountHasItsOwnStartAndEscrow) {
    Boot();
    ASSERT_TRUE(Run(AnnounceAdvertView({.ViewId = "of the first"})));
    Boot();
    const std::int64_t first = UserId();
    const Text nonce = Network.LastResponse<StartIapSystemRequest>().dataSignature;

    BingoService::ClientManager->PassOverStoredAccount();
    BingoService::Navigation->LogIn(WrapperType::Undefined);
    ASSERT_TRUE(WaitForRequest(StartCall));
    ASSERT_TRUE(Run(Purchasing().WaitWhileWorking()));
    ASSERT_NE(UserId(), first);
    EXPECT_NE(Network.LastResponse<StartIapSystemRequest>().dataSignature, nonce);
    EXPECT_EQ(Owned(BnItemDefId::TokenAdWatch), 0);

    ASSERT_TRUE(Buy());
    EXPECT_THAT(Handled, ElementsAre(SUCCESS));
    EXPECT_EQ(Server().Users.GetRecord(UserId()).purchaseCount, 1);
    EXPECT_EQ(Server().Users.GetRecord(first).purchaseCount, 0);
}

// --- Claims ---

TEST_F(PurchasingTest, TriesTwiceToClaimAdvertRewards) {
    using enum EscrowClaimResult;
    const auto claim = [this] {
        BingoFlowEscrowClaim flow;
        EXPECT_TRUE(Run(flow.Do()));
        return std::pair(flow.Result, flow.RewardCount);
    };
    Boot();
    EXPECT_EQ(claim(), std::pair(Escrow_Unclaimed, 0));
    EXPECT_EQ(Network.Count(Claim), 2);
    Network.Refuse(Claim);
    EXPECT_EQ(claim(), std::pair(Escrow_Claim_Failed, 0));
    EXPECT_EQ(Network.Count(Claim), 4);
    Network.Delay(Claim, 100);
    EXPECT_EQ(claim(), std::pair(Escrow_Claim_Failed, 0));
    EXPECT_EQ(Network.Count(Claim), 5) << "one timeout is enough";

    for (const char* viewId : {"a", "b"})
        ASSERT_TRUE(Run(AnnounceAdvertView({.ViewId = viewId})));
    Network.Refuse(Claim);
    EXPECT_EQ(claim(), std::pair(Escrow_Claim_Success, 2));
    EXPECT_EQ(Owned(BnItemDefId::TokenAdWatch), 2);
    EXPECT_THAT(Handled, IsEmpty());

    RunItemTxOperation redeem{BnItemTxId::ConvertWatchAdTokenDiamondsItemTx, 2};
    Network.Refuse("/runitx");
    ASSERT_TRUE(Run(redeem.Do()));
    EXPECT_FALSE(redeem.Response);
    EXPECT_EQ(redeem.Error, ApplicationCode::HttpServerInternalError);
    ASSERT_TRUE(Run(redeem.Do()));
    EXPECT_EQ(redeem.Error, ApplicationCode::None);
    EXPECT_EQ(Owned(Diamonds), 1020);
}

TEST_F(PurchasingTest, OffersTheMigrationRewardUntilClaimed) {
    const auto answer = [this](const std::string& taps) {
        BingoService::Async->Enqueue([flow = BingoFlowClaimMigration()]() mutable { return flow.Do(); });
        EXPECT_TRUE(Play(taps));
        EXPECT_TRUE(ComeToRest());
    };
    constexpr auto Path = BnRewardMigrationRequest::Route::Path;
    Boot();
    answer("wait Button1\ntap Button1");
    EXPECT_EQ(Network.Count(Path), 0);
    Network.Refuse(Path);
    answer("wait Button2\ntap Button2\nwait \"Whoops!\"");
    answer("wait Button2\ntap Button2\nwait \"The gift is yours!\"");
    EXPECT_EQ(Owned(Diamonds), 1050);
    EXPECT_FALSE(BingoFlowClaimMigration().Do().Advance());
}

}  // namespace
}  // namespace bingo
