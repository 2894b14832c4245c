#pragma once
#include "online/records/ItemTx.h"
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

struct UserInfo;

// Purchases for real money, which the services verify, and the catalogues of products.

TEXTS(PurchaseClientType, INVALID, GOOGLE_PLAY, ITUNES, VUNGLE, FYBER, TAPJOY, EDITOR, AMAZON, STEAM,
      CAFE_BAZAAR, BRAINTREE, STRIPE);

// One of five texts. Parsing any other text throws, which rejects the whole response. Null becomes
// UNRESTRICTED, while a period that was never set is absent.
class RestrictionPeriod : public Text {
  public:
    static constexpr auto DAILY = "DAILY";
    static constexpr auto WEEKLY = "WEEKLY";
    static constexpr auto MONTHLY = "MONTHLY";
    static constexpr auto FOREVER = "FOREVER";
    static constexpr auto UNRESTRICTED = "UNRESTRICTED";

    RestrictionPeriod() = default;
    RestrictionPeriod(const Text& period);
};
template <>
struct Describe<RestrictionPeriod> {
    static const TypeEntry& Get();
};

struct PurchaseRestriction {
    std::int32_t MaxPurchasesPerPeriod = 0;
    bool ReplaceIfRestricted = false;
    bingo::RestrictionPeriod RestrictionPeriod;
    std::optional<std::int32_t> PurchasesThisPeriod;
    std::optional<Date> CreatedOn;
};
struct PurchasePriceDto {
    std::int64_t Id = 0;
    Text Sku;
    float Price = 0;
    Text Currency;  // a code, such as "CAD"
    Text Country;
};
struct PurchaseItemTxDto {
    std::int64_t id = 0;
    Text productId;              // begins with a BnPurchaseSkuBundle, by how it is paid
    std::int64_t itemTx_id = 0;  // run when the product is bought
    bool isVisible = false;
    std::int32_t priority = 0;  // the lowest comes first
    Text meta;
    std::int32_t qty = 0;
    Text cmsImageName;
    Text offerToken;  // sent back as the cookie of the purchase
    Text catalogName;
    Text TxProgram;
    std::shared_ptr<PurchasePriceDto> PurchasePrice;
    std::shared_ptr<bingo::PurchaseRestriction> PurchaseRestriction;
};

struct CatalogEntryDto {
    Text name;
    List<PurchaseItemTxDto> items;
    Text cmsImageNames;
    Text meta;
    Text hash;
    std::int64_t creationDate = 0;
};
// The game's copy of a catalogue. Without a copy, the hash is empty and the date 0.
struct CatalogUID {
    Text name;
    Text hash;
    std::int64_t creationDate = 0;
};
struct GetCatalogsResponse {
    List<CatalogEntryDto> catalogs;
};
struct GetCatalogsRequest {
    using Route = Post<"/iap/catalogs", GetCatalogsResponse, Access::Open>;
    List<CatalogUID> catalogs;
    List<CatalogUID> catalogUids;
    Text country;
    Text currency;
    Text dataset;
};

struct PurchaseResult {
    TEXTS(Result, NONE, SUCCESS, PREVIOUSLY_REDEEMED, USED_BY_ANOTHER_USER, WRONG_PRODUCT, INVALID_RECEIPT,
          ITEMTX_FAILED, TIMEOUT, GATEWAY_UNKNOWNERROR, GATEWAY_4XX_ERROR, GATEWAY_NOTFOUND,
          REACHED_DAILY_LIMIT);
    Text result;
    std::shared_ptr<ItemTxResponse::TxOutputDto> itemTxOutput;
    Text remoteServerResponse;  // see ReadAdClaim
    std::shared_ptr<UserInfo> wrongUserInfo;
    Text productId;
    Text receipt;
    float price = 0;
    Text currencyType;
    Text cookie;
    float exchangeRateToUSD = 0;
    float priceInUSD() const { return price * exchangeRateToUSD; }
    Date purchaseTime;
    Date redemptionTime;
    std::shared_ptr<PurchaseItemTxDto> PurchaseItemTxDTO;
};

// The data for the next advert claim, taken from the response to the last claim.
struct AdClaim {
    std::int32_t WatchAdCount = 0;
    std::string Nonce;
};
std::optional<AdClaim> ReadAdClaim(const PurchaseResult& purchase);

struct PurchaseRequest {
    Text productId;
    Text receipt;  // from the store, in Base64
    float price = 0;
    Text currencyType;
    Text cookie;  // the item's offerToken
};
struct VerifyPurchaseResponse {
    Text purchaseClientType;
    List<PurchaseResult> results;  // one for each request
};
struct VerifyPurchaseRequest {
    using Route = Post<"/iap/verify", VerifyPurchaseResponse>;
    Text purchaseClientType;
    List<PurchaseRequest> requests;
};

constexpr auto DefaultAdToken = "com.fyber.ad.watchtoken";  // the product granted for a watched advert

// Rewards that the services hold until the game claims them, such as those for watched adverts.
struct ClaimEscrowRewardsResponse {
    List<VerifyPurchaseResponse> verifiedRewards;
};
struct ClaimEscrowRewardsRequest {
    using Route = Post<"/iap/claimEscrowRewards", ClaimEscrowRewardsResponse>;
};

// Reports a watched advert of the stand-in network. A real network tells the services itself.
struct AdvertViewRequest {
    using Route = Post<"/standin/advertView", NoResponse, Access::Session, IfLost::IsRetried>;
    Text viewId;  // unique for each view
};

struct StartIapSystemResponse {
    List<PurchaseItemTxDto> purchaseItems;
    Text storeCatalogName;
    std::shared_ptr<GetCatalogsResponse> catalogsResponse;
    std::shared_ptr<ClaimEscrowRewardsResponse> escrowRewards;
    Text dataCRC;        // the services' share of the key that signs advert claims
    Text dataSignature;  // the nonce of the first claim
    std::int32_t watchAdCount = 0;
    Text bundleId;
    Text Country;
    Text Currency;
};
struct StartIapSystemRequest {
    using Route = Post<"/iap/startIapSystem", StartIapSystemResponse>;
    std::shared_ptr<CatalogUID> storeCatalog;
    List<CatalogUID> offerCatalogs;
    Text ExternalStoreUserId;
    Text StoreDataset;
    Text purchaseClientType;
};

struct CheckForUnresolvedPurchasesResponse {
    List<VerifyPurchaseResponse> verifiedPurchases;
};
struct CheckForUnresolvedPurchasesRequest {
    using Route = Post<"/iap/checkForUnresolvedPurchases", CheckForUnresolvedPurchasesResponse>;
};

// Purchases for the game's own currencies.

struct VCVerifyPurchaseResult {
    TEXTS(Result, NONE, SUCCESS, WRONG_PRODUCT, INVALID_RECEIPT, ITEMTX_FAILED, TIMEOUT,
          PURCHASE_RESTRICTION_FAILED, EXPIRED);
    Text result;
    std::shared_ptr<ItemTxResponse::TxOutputDto> itemTxOutput;
    Text productId;
    Text cookie;
    Date purchaseTime;
    Date redemptionTime;
    std::shared_ptr<PurchaseItemTxDto> PurchaseItemTxDTO;
};
struct VCPurchaseRequest {
    Text productId;
    Text cookie;
};
struct VerifyVCPurchaseResponse {
    List<VCVerifyPurchaseResult> results;
};
struct VerifyVCPurchaseRequest {
    using Route = Post<"/iap/vcVerify", VerifyVCPurchaseResponse>;
    List<VCPurchaseRequest> requests;
};

// Purchases through a provider that takes time to complete them.

struct ExternalPurchaseResult {
    struct ExternalPurchaseStatus {
        static constexpr auto IN_PROGRESS = "IN_PROGRESS";
        static constexpr auto ERROR_EXTERNAL_REJECTION = "ERROR_EXTERNAL_REJECTION";
        static constexpr auto EXTERNAL_SERVER_ERROR = "EXTERNAL_SERVER_ERROR";
        // The services send this text with a space at the end.
        static constexpr auto NO_RESPONSE_FROM_EXTERNAL_SERVER = "NO_RESPONSE_FROM_EXTERNAL_SERVER ";
    };
    Text status;
    Text responseBody;
    Text externalTransactionId;
    Text externalStatusCode;
};
struct AddPendingPurchaseResult {
    Text Status;
    std::shared_ptr<ExternalPurchaseResult> Result;
};
struct AddPendingPurchaseResponse {
    Text OrderId;
};
struct AddPendingPurchaseRequest {
    using Route = Post<"/iap/addPurchaseTransaction", AddPendingPurchaseResponse>;
    Text purchaseClientType;
    Text PlatformUserId;
    Text Description;
    Text Language;
    Text OfferToken;
};
struct CancelPendingPurchaseResponse {};
struct CancelPendingPurchaseRequest {
    using Route = Post<"/iap/cancelPurchaseTransaction", CancelPendingPurchaseResponse>;
    Text PlatformUserId;
    Text PurchaseClientType;
    Text OrderId;
};

struct PurchaseAggregate {
    float totalPurchasedInUSD = 0;
    std::int32_t numberOfPurchases = 0;
};

}  // namespace bingo
