// Purchases for money. The table has a row for each credited order, so that none is credited twice.
#include "foundation/Log.h"
#include "platform/sdk/Receipt.h"
#include "server/Adverts.h"
#include "server/AllServices.h"
#include "server/Catalogs.h"

namespace bingo {
namespace {

using Result = PurchaseResult::Result;

// Credits a paid order, even if its sale or offer is over. Throws if it can't.
TxOutput Credit(Services& services, const StoreOrder& order, std::int64_t userId) {
    const ServerPack* const pack =
        FindBy(services.Content->Tables.Packs, &ServerPack::Product, order.ProductId);
    if (!pack)
        throw std::runtime_error("no pack has that product");

    services.Db.Run("INSERT INTO purchases VALUES (?, ?, ?, ?)", order.OrderId, userId,
                    services.Time.UtcNow(), order);
    const TxOutput goods = services.Items.Grant(userId, pack->Transaction);
    BnUserDto record = services.Users.GetRecord(userId);
    ++record.purchaseCount;
    services.Users.SaveRecord(record);
    return goods;
}

// Trusts only the receipt. An exception becomes ITEMTX_FAILED, after which the client keeps the receipt and
// tries again later. After a success or a rejection, the client drops it.
Text Judge(Services& services, const PurchaseRequest& request, std::int64_t userId,
           PurchaseResult& response) {
    if (services.Options.ReceiptSecret.empty())
        throw std::runtime_error("this server has no secret for receipts");
    const std::optional<StoreOrder> order = ReadReceipt(request.receipt, services.Options.ReceiptSecret);
    if (!order)
        return Result::INVALID_RECEIPT;
    if (order->ProductId != request.productId)
        return Result::WRONG_PRODUCT;

    response.price = float(order->Price);
    response.currencyType = order->Currency;
    response.exchangeRateToUSD = order->Currency == "USD" ? 1 : 0;
    response.purchaseTime = order->Time;
    if (const auto owner =
            services.Db.One<std::int64_t>("SELECT user FROM purchases WHERE id = ?", order->OrderId))
        return *owner == userId ? Result::PREVIOUSLY_REDEEMED : Result::USED_BY_ANOTHER_USER;

    response.itemTxOutput = Credit(services, *order, userId);
    response.redemptionTime = services.Time.UtcNow();
    return Result::SUCCESS;
}

VerifyPurchaseResponse Verify(Services& services, const VerifyPurchaseRequest& batch, const Caller& user) {
    const Text& store = batch.purchaseClientType;
    const bool isOfStandIn = store.empty() || store == PurchaseClientType::EDITOR;
    std::vector<PurchaseResult> results;
    for (const PurchaseRequest& request : batch.requests) {
        PurchaseResult response{
            .productId = request.productId, .receipt = request.receipt, .cookie = request.cookie};
        try {
            services.Db.Transact([&] { response.result = Judge(services, request, user.Id, response); });
            if (response.result == Result::INVALID_RECEIPT && !isOfStandIn)
                throw std::runtime_error("this server can't check receipts of " + store);
        } catch (const std::exception& error) {
            LogError("A purchase of " + ToJson(request.productId) + " has to wait: " + error.what());
            response.result = Result::ITEMTX_FAILED;
            response.itemTxOutput = nullptr;
        }
        results.push_back(std::move(response));
    }
    return {batch.purchaseClientType, std::move(results)};
}

StartIapSystemResponse Start(Services& services, const StartIapSystemRequest& request, const Caller& user) {
    List<CatalogUID> wanted = request.offerCatalogs;
    if (request.storeCatalog)
        wanted.push_back(*request.storeCatalog);
    const AdvertKeys keys = GetAdvertKeys(services, user.Id);
    return {.purchaseItems = GetAllPacks(services),
            .storeCatalogName = request.storeCatalog ? request.storeCatalog->name : Text(),
            .catalogsResponse = std::make_shared<GetCatalogsResponse>(GetCatalogs(services, wanted)),
            .escrowRewards = services.AskPart(std::make_shared<ClaimEscrowRewardsRequest>(), user),
            .dataCRC = keys.DataSecret,
            .dataSignature = keys.Nonce,
            .watchAdCount = CountTokensOfToday(services, user.Id),
            .Country = "US",
            .Currency = "USD"};
}

}  // namespace

void AddIap(Services& services) {
    services.Db.DefineTables("iap", {R"(
        CREATE TABLE purchases (id TEXT PRIMARY KEY, user INTEGER, credited INTEGER, paid TEXT) WITHOUT ROWID)"});

    services.On<StartIapSystemRequest>(std::bind_front(Start, std::ref(services)));
    services.On<VerifyPurchaseRequest>(std::bind_front(Verify, std::ref(services)));
    services.On<GetCatalogsRequest>([&services](const GetCatalogsRequest& request, const Caller&) {
        return GetCatalogs(services, request.catalogs);
    });
}

}  // namespace bingo
