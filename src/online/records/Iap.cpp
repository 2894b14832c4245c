#include "online/records/Iap.h"

#include <algorithm>
#include <array>

#include "foundation/fields/Convert.h"
#include "foundation/fields/Fields.h"
#include "online/records/UserDto.h"

namespace bingo {

FIELDS(PurchaseRestriction, MaxPurchasesPerPeriod, ReplaceIfRestricted, RestrictionPeriod,
       PurchasesThisPeriod, CreatedOn)
FIELDS(PurchasePriceDto, Id, Sku, Price, Currency, Country)
FIELDS(PurchaseItemTxDto, id, productId, itemTx_id, isVisible, priority, meta, qty, cmsImageName, offerToken,
       catalogName, TxProgram, PurchasePrice, PurchaseRestriction)
FIELDS(CatalogEntryDto, name, items, cmsImageNames, meta, hash, creationDate)
FIELDS(CatalogUID, name, hash, creationDate)
FIELDS(GetCatalogsResponse, catalogs)
FIELDS(GetCatalogsRequest, catalogs, catalogUids, country, currency, dataset)
FIELDS(PurchaseResult, result, itemTxOutput, remoteServerResponse, wrongUserInfo, productId, receipt, price,
       currencyType, cookie, exchangeRateToUSD, GET(priceInUSD), purchaseTime, redemptionTime,
       PurchaseItemTxDTO)
FIELDS(PurchaseRequest, productId, receipt, price, currencyType, cookie)
FIELDS(VerifyPurchaseResponse, purchaseClientType, results)
FIELDS(VerifyPurchaseRequest, purchaseClientType, requests)
FIELDS(ClaimEscrowRewardsResponse, verifiedRewards)
FIELDS(ClaimEscrowRewardsRequest)
FIELDS(AdvertViewRequest, viewId)
FIELDS(StartIapSystemResponse, purchaseItems, storeCatalogName, catalogsResponse, escrowRewards, dataCRC,
       dataSignature, watchAdCount, bundleId, Country, Currency)
FIELDS(StartIapSystemRequest, storeCatalog, offerCatalogs, ExternalStoreUserId, StoreDataset,
       purchaseClientType)
FIELDS(CheckForUnresolvedPurchasesResponse, verifiedPurchases)
FIELDS(CheckForUnresolvedPurchasesRequest)
FIELDS(VCVerifyPurchaseResult, result, itemTxOutput, productId, cookie, purchaseTime, redemptionTime,
       PurchaseItemTxDTO)
FIELDS(VCPurchaseRequest, productId, cookie)
FIELDS(VerifyVCPurchaseResponse, results)
FIELDS(VerifyVCPurchaseRequest, requests)
FIELDS(ExternalPurchaseResult, status, responseBody, externalTransactionId, externalStatusCode)
FIELDS(AddPendingPurchaseResult, Status, Result)
FIELDS(AddPendingPurchaseResponse, OrderId)
FIELDS(AddPendingPurchaseRequest, purchaseClientType, PlatformUserId, Description, Language, OfferToken)
FIELDS(CancelPendingPurchaseResponse)
FIELDS(CancelPendingPurchaseRequest, PlatformUserId, PurchaseClientType, OrderId)
FIELDS(PurchaseAggregate, totalPurchasedInUSD, numberOfPurchases)

RestrictionPeriod::RestrictionPeriod(const Text& period) : Text(period.IsAbsent() ? UNRESTRICTED : period) {
    constexpr std::array<std::string_view, 5> Periods{DAILY, WEEKLY, MONTHLY, FOREVER, UNRESTRICTED};
    if (std::ranges::find(Periods, *this) == Periods.end())
        throw std::invalid_argument("Invalid PurchaseRestrictionPeriod value:" + period);
}

const TypeEntry& Describe<RestrictionPeriod>::Get() {
    static const TypeEntry type{
        .Kind = PrimitiveType::Text,
        .Parse =
            [](void* self, std::string_view text) {
                *static_cast<RestrictionPeriod*>(self) = RestrictionPeriod(text);
                return true;
            },
        .Reset = [](void* self) { *static_cast<RestrictionPeriod*>(self) = RestrictionPeriod(Text()); }};
    return type;
}

// Parses "7.nonce".
std::optional<AdClaim> ReadAdClaim(const PurchaseResult& purchase) {
    const std::string_view response = purchase.remoteServerResponse;
    const auto dot = response.find('.');
    if (purchase.result != PurchaseResult::Result::SUCCESS || dot == response.npos ||
        response.rfind('.') != dot)
        return {};
    const auto count = FromText<std::int32_t>(response.substr(0, dot));
    return count ? std::optional(AdClaim{*count, std::string(response.substr(dot + 1))}) : std::nullopt;
}

}  // namespace bingo
