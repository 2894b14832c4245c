// The game on a platform's store that has its own product ids, unlike the stand-in.
#include "player/ClientManager.h"
#include "store/offers/PurchaseOfferManager.h"
#include "store/purchase/PurchaseTest.h"
#include "store/screen/PopupStore.h"
#include "ui/Navigation.h"
#include "ui/StandardPopups.h"

namespace bingo {
namespace {

using testing::ElementsAre;
using enum TransactionResult;

// A store whose purchases end when the test raises one of the events.
struct OtherStore : IPlatformStore {
    static constexpr std::string_view Prefix = "other.";  // of its ids
    std::vector<StoreProduct> Products;
    const StoreProduct* Asked = nullptr;  // the product that the player is about to buy
    bool HasAccount = true;

    void Initialize(const std::vector<std::string>& productIds) override {
        for (const std::string& id : productIds)
            Products.push_back({id, std::string(Prefix) + id, "0,99 €", 0.99, "EUR"});
        BingoService::Async->Enqueue([this] { return Open(); });
    }
    Routine<> Open() {
        co_await NextStep();
        OnReady.Raise(StoreReadyState::Ready);
    }
    std::vector<StoreProduct> GetProducts() const override { return Products; }
    void Purchase(const std::string& productId, const std::string&) override {
        Asked = FindBy(Products, &StoreProduct::Id, productId);
    }
    void Finish(const std::string&) override {}
    void RestoreTransactions() override { ExternalUserId(); }
    std::string PlatformName() const override { return "GooglePlay"; }
    std::string ExternalUserId() const override {
        return HasAccount ? "" : throw std::runtime_error("nobody is logged in");
    }
};

class OtherStoreTest : public PurchaseTest {
  protected:
    OtherStoreTest() {
        FakeSdks.Store = &Store;
        NetworkTest::Mishap& verification = Network.LoseRequest(Verify);
        verification.Times = NetworkTest::Always;
        verification.Respond = [this](const WebRequest& request) { return Respond(request); };
    }
    ~OtherStoreTest() override { Game.reset(); }

    // The services know the products of a store by its own ids. The stand-in for them doesn't, so translate.
    WebResponse Respond(const WebRequest& request) {
        auto batch = FromJson<VerifyPurchaseRequest>(request.Body);
        for (PurchaseRequest& purchase : batch.requests)
            purchase.productId = purchase.productId.substr(OtherStore::Prefix.size());
        return {.IsDone = true,
                .Status = 200,
                .Headers = {{Headers::XCallName, GetHeader(request.Headers, Headers::XCallName)}},
                .Body = ToJson(Server().Ask(batch, {.Id = UserId()}))};
    }
    Result WaitForStore() {
        return PlayUntil([this] { return Store.Asked; });
    }
    void Complete() {
        const StoreOrder order{"order", Store.Asked->Id};
        Store.OnPurchaseCompleted.Raise(*Store.Asked,
                                        SignReceipt(order, Settings.Config["client.ReceiptSecret"]));
    }

    OtherStore Store;
};

TEST_F(OtherStoreTest, PaymentCanWaitForAParent) {
    Boot();
    Begin();
    ASSERT_TRUE(WaitForStore());
    Store.OnPurchaseCancelled.Raise(*Store.Asked);
    ASSERT_TRUE(FinishPurchase());
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);

    SkipTime(std::chrono::days(2));
    Complete();
    EXPECT_TRUE(BingoService::IapManager->IsUnsettled(Pack));
    ASSERT_TRUE(WaitFor<PopupPurchaseSuccess>() && ComeToRest());
    EXPECT_THAT(Handled, ElementsAre(CANCELLED, SUCCESS));
    EXPECT_EQ(Stored(Diamonds), 1100);
}

TEST_F(OtherStoreTest, LoginGivesUpAnUnansweredPurchase) {
    Boot();
    Begin();
    ASSERT_TRUE(WaitForStore());
    BingoService::Navigation->EnterAccount();
    ASSERT_TRUE(ComeToRest() && PlayUntil([] { return !Purchasing().IsWorking(); }));

    Store.Asked = nullptr;
    Begin();
    ASSERT_TRUE(WaitForStore());
    Complete();
    ASSERT_TRUE(FinishPurchase());
    EXPECT_EQ(Stored(Diamonds), 1100);
}

TEST_F(OtherStoreTest, OfferIsSoldOnce) {
    Settings.Config["Offers_MinProgress"] = "0";
    Settings.Config["Catalog_OfferStarter"] = R"("offer-starter")";
    Boot();
    PurchaseOfferManager& offers = *BingoService::OfferManager;
    constexpr auto Starter = PurchaseOfferType::PostLoadStarter;
    ASSERT_TRUE(offers.HasValidOffer(Starter));
    const PurchaseCatalog catalog = offers.GetOffer(Starter)->Catalog;
    offers.BeginPurchase(Starter, catalog, catalog.purchaseItems.front());
    ASSERT_TRUE(WaitForStore());
    Store.OnPurchaseCancelled.Raise(*Store.Asked);  // a parent has to approve it
    ASSERT_TRUE(FinishPurchase());
    Complete();
    ASSERT_TRUE(WaitFor<PopupPurchaseSuccess>() && ComeToRest());
    EXPECT_FALSE(offers.HasValidOffer(Starter));
    EXPECT_THAT(ReadFile(Data / "analytics.jsonl").value_or(""),
                testing::AllOf(testing::HasSubstr(R"("is_special_offer":"True")"),
                               testing::HasSubstr(R"("price":0.99,"currency":"EUR")"),
                               testing::HasSubstr("DIAMOND_PURCHASE")));
}

TEST_F(OtherStoreTest, SellsPacksThatAreFoundLater) {
    Boot();
    const std::vector<StoreProduct> products = std::exchange(Store.Products, {});
    for (const bool isFound : {false, true}) {
        if (isFound)
            Store.Products = products;
        ASSERT_TRUE(TapOn("diamondStoreButton") && WaitFor<PopupStore>());
        PlayFor(1);
        EXPECT_EQ(bool(Shows("0,99 €")), isFound);
        ASSERT_TRUE(ComeToRest());
    }
}

TEST_F(OtherStoreTest, PlayersCanLeaveABrokenStore) {
    Store.HasAccount = false;
    Boot();
    ASSERT_TRUE(TapOn("diamondStoreButton") && WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows("nothing to sell") && ComeToRest());

    Store.HasAccount = true;
    ASSERT_TRUE(TapOn("diamondStoreButton") && WaitFor<PopupStore>());
    EXPECT_TRUE(Play(R"(wait "0,99 €")", 2));
}

TEST_F(OtherStoreTest, TellsEachAccountThatTheStoreIsBroken) {
    Boot();
    Store.HasAccount = false;
    BingoService::ClientManager->PassOverStoredAccount();
    BingoService::Navigation->LogIn(WrapperType::Undefined);
    EXPECT_TRUE(WaitFor<PopupError>());
}

TEST_F(OtherStoreTest, SaysIfPurchasesCantBeRestored) {
    Boot();
    Store.HasAccount = false;
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonRestore"));
    EXPECT_TRUE(WaitFor<PopupError>());
}

}  // namespace
}  // namespace bingo
