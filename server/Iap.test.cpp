#include "online/records/Iap.h"

#include "foundation/LogTest.h"
#include "foundation/saving/Bytes.h"
#include "online/records/BnStart.h"
#include "platform/sdk/Receipt.h"
#include "server/ServerTest.h"

namespace bingo {
namespace {

using namespace ShippedItems;
using Result = PurchaseResult::Result;
using testing::ElementsAre;

constexpr auto Secret = "of the store", Pack = "com.zarn.bingo.diamonds500";

class IapTest : public ServerTest {
  protected:
    IapTest() : ServerTest({.ReceiptSecret = Secret}) {}

    static PurchaseRequest Paid(const char* product = Pack, const char* secret = Secret) {
        return {product, SignReceipt({MakeSecret(), product, 3.99, "USD"}, secret)};
    }
    PurchaseResult Verify(const PurchaseRequest& request) {
        return Ask(VerifyPurchaseRequest{.requests = {request}}).results.at(0);
    }
    int PurchaseCount() { return Server.Users.GetRecord(Player.Id).purchaseCount; }
    List<CatalogEntryDto> Fetch(List<CatalogUID> ids) { return Ask(GetCatalogsRequest{ids}).catalogs; }
    ItemTxResult Run(std::int64_t id) {
        return Ask(RunItemTxRequest{std::to_string(id), -1, {}, 1}).txOutput->txInstanceOutputs.at(0).result;
    }

    LogTest Logged;
    const int Before = Owned(Diamonds);
};

TEST_F(IapTest, CreditsAReceiptOnceIgnoringOtherClaims) {
    PurchaseRequest request = Paid();
    request.price = 0.01F;
    request.cookie = "com.zarn.bingo.diamonds14000";
    const List<PurchaseResult> results = Ask(VerifyPurchaseRequest{.requests = {request, request}}).results;
    EXPECT_EQ(results.at(0).result, Result::SUCCESS);
    EXPECT_FLOAT_EQ(results[0].priceInUSD(), 3.99F);
    EXPECT_EQ(results.at(1).result, Result::PREVIOUSLY_REDEEMED);
    EXPECT_EQ(results[1].itemTxOutput, nullptr);
    EXPECT_EQ(Owned(Diamonds), Before + 500);
    EXPECT_EQ(PurchaseCount(), 1);

    Player = NewPlayer();
    EXPECT_EQ(Verify(request).result, Result::USED_BY_ANOTHER_USER);
    EXPECT_EQ(Owned(Diamonds), Before);
}

TEST_F(IapTest, ForgedReceiptsCreditNothing) {
    std::string changed = FromBase64(Paid().receipt);
    changed.replace(changed.find("diamonds500"), 11, "diamonds100");
    const std::pair<PurchaseRequest, const char*> cases[] = {
        {Paid(Pack, "a guess"), Result::INVALID_RECEIPT},
        {{"com.zarn.bingo.diamonds100", ToBase64(changed)}, Result::INVALID_RECEIPT},
        {{Pack, "no Base64!"}, Result::INVALID_RECEIPT},
        {{Pack, ""}, Result::INVALID_RECEIPT},
        {{}, Result::INVALID_RECEIPT},
        {{"com.zarn.bingo.diamonds14000", Paid().receipt}, Result::WRONG_PRODUCT}};
    for (const auto& [request, result] : cases)
        EXPECT_EQ(Verify(request).result, result) << request.receipt;
    EXPECT_EQ(Owned(Diamonds), Before);
    EXPECT_EQ(PurchaseCount(), 0);
}

TEST_F(IapTest, ReceiptsOfOtherStoresHaveToWait) {
    const VerifyPurchaseRequest request{PurchaseClientType::GOOGLE_PLAY,
                                        {{Pack, "c2lnbmVkIGVsc2V3aGVyZQ=="}}};
    EXPECT_EQ(Ask(request).results.at(0).result, Result::ITEMTX_FAILED);
}

TEST_F(IapTest, FailedCreditsLeaveTheReceiptValid) {
    const PurchaseRequest request = Paid();
    Server.Db.Run("CREATE TEMP TRIGGER trouble BEFORE UPDATE ON users BEGIN SELECT RAISE(ABORT, 'no'); END");
    const PurchaseResult failed = Verify(request);
    EXPECT_EQ(failed.result, Result::ITEMTX_FAILED);
    EXPECT_EQ(failed.itemTxOutput, nullptr);
    EXPECT_EQ(Owned(Diamonds), Before);
    EXPECT_THAT(Logged.Texts, ElementsAre(testing::Not(testing::HasSubstr(request.receipt))));

    Server.Db.Run("DROP TRIGGER trouble");
    const VerifyPurchaseRequest both{.requests = {Paid("com.zarn.bingo.withdrawn"), request}};
    const List<PurchaseResult> results = Ask(both).results;
    EXPECT_EQ(results.at(0).result, Result::ITEMTX_FAILED);
    EXPECT_EQ(results.at(1).result, Result::SUCCESS) << "despite the first";
}

TEST_F(IapTest, HonoursPacksOfPastSales) {
    Time.SetUtcNow(*FromText<Date>("2027-01-06T12:00"));
    EXPECT_EQ(Verify(Paid("com.zarn.bingo.sale.diamonds125")).result, Result::SUCCESS);
    EXPECT_EQ(Owned(Diamonds), Before + 125);
}

TEST_F(IapTest, ClientsRunOnlyPacksThatCostDiamonds) {
    for (const ServerPack& pack : Content->Tables.Packs) {
        Server.Items.SetQuantity(Player.Id, Diamonds, 1000);
        EXPECT_EQ(Run(pack.Transaction),
                  pack.Takes.empty() ? ItemTxResult::Failure_NotAuthorized : ItemTxResult::Success);
        EXPECT_LE(Owned(Diamonds), 1000) << pack.Product;
    }
    EXPECT_EQ(Run(BnItemTxId::GainWatchAdTokenItemTx), ItemTxResult::Failure_NotAuthorized);
    EXPECT_EQ(Run(BnItemTxId::RewardMigration1), ItemTxResult::Failure_NotAuthorized);

    const int treats = Owned(Treats);
    Server.Items.SetQuantity(Player.Id, Diamonds, 14);
    EXPECT_FALSE(IsSuccessful(Run(10021)));  // 5 treats for 15 diamonds
    EXPECT_EQ(Owned(Treats), treats);
}

TEST_F(IapTest, SendsOnlyMissingCatalogs) {
    const List<CatalogEntryDto> first = Fetch({{"diamonds", ""}, {"nonsense", ""}, {"diamonds", ""}});
    ASSERT_EQ(first.size(), 1u);
    EXPECT_EQ(std::ssize(first[0].items),
              std::ranges::count(Content->Tables.Packs, "diamonds", &ServerPack::Catalog));

    const StartIapSystemResponse start = Ask(
        StartIapSystemRequest{std::make_shared<CatalogUID>("diamonds", first[0].hash), {{"treats", "old"}}});
    EXPECT_THAT(start.catalogsResponse->catalogs,
                ElementsAre(testing::Field(&CatalogEntryDto::name, "treats")));
    EXPECT_EQ(start.purchaseItems.size(), Content->Tables.Packs.size());
    const StartIapSystemRequest withoutAny{std::make_shared<CatalogUID>("diamonds", "")};
    EXPECT_EQ(Ask(withoutAny).catalogsResponse->catalogs.size(), 1u);
}

TEST_F(IapTest, SalesAreOnThisOrTheNextSaturday) {
    std::set<std::string> hashes;
    for (const auto [now, saturday] : {std::pair("2027-01-04T00:00", "2027-01-09"),
                                       {"2027-01-09T00:00", "2027-01-09"},
                                       {"2027-01-09T23:59", "2027-01-09"},
                                       {"2027-01-10T00:00", "2027-01-16"}}) {
        Time.SetUtcNow(*FromText<Date>(now));
        const CatalogEntryDto sale = Fetch({{"diamonds-sale", ""}}).at(0);
        const Value meta = FromJson<Value>(sale.meta);
        const Date start = *FromText<Date>(saturday);
        EXPECT_EQ(meta["store"]["saleStartDate"].ValueOr(""), DateToText(start)) << now;
        EXPECT_EQ(meta["store"]["saleEndDate"].ValueOr(""), DateToText(start + std::chrono::days(1)));
        hashes.insert(sale.hash);
    }
    EXPECT_EQ(hashes.size(), 2u);
}

TEST_F(IapTest, PaysTheMigrationRewardOnce) {
    EXPECT_EQ(Ask(BnRewardMigrationRequest()).Result, "Success");
    EXPECT_EQ(Ask(BnRewardMigrationRequest()).Result, "Failure_AlreadyClaimed");
    EXPECT_EQ(Owned(Diamonds), Before + 50);
}

}  // namespace
}  // namespace bingo
