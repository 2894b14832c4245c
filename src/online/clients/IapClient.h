#pragma once
#include "online/records/Iap.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class RequestFactory;

// Catalogs, receipts and what adverts pay. The outputs in its answers are the caller's to apply.
class IapClient {
  public:
    explicit IapClient(RequestFactory& factory) : _factory(factory) {}
    IapClient(const IapClient&) = delete;

    ServiceRequest<StartIapSystemResponse> Start(const StartIapSystemRequest& request);
    void Start(const StartIapSystemResponse& response);
    ServiceRequest<GetCatalogsResponse> RefreshCatalogs(List<CatalogUID> catalogs);

    ServiceRequest<VerifyPurchaseResponse> VerifyPurchase(Text purchaseClientType,
                                                          List<PurchaseRequest> requests);
    ServiceRequest<VerifyPurchaseResponse> VerifyPurchase(Text purchaseClientType, Text productId,
                                                          Text base64ReceiptData, float price, Text currency,
                                                          Text cookie);
    ServiceRequest<VerifyVCPurchaseResponse> VerifyVCPurchase(List<VCPurchaseRequest> requests);
    ServiceRequest<ClaimEscrowRewardsResponse> ClaimAllEscrowRewards();
    ServiceRequest<CheckForUnresolvedPurchasesResponse> CheckForUnresolvedPurchases();

    // For a store whose provider takes its time over a payment.
    ServiceRequest<AddPendingPurchaseResponse> AddPendingPurchase(Text offerToken, Text language,
                                                                  Text description, Text platformUserId,
                                                                  Text purchaseClientType);
    ServiceRequest<CancelPendingPurchaseResponse> CancelPendingPurchase(Text orderId, Text platformUserId);

    // A claim for a watched advert is signed with a nonce, and its answer brings the next one:
    //
    //     request.wadPayload = iap.SignWatchAdPayload(PurchaseClientType::VUNGLE, token);
    //     iap.UpdateUntrustedInfo(*answer.purchase);
    void SetClientSecret(std::string_view secret);
    std::string SignWatchAdPayload(const Text& provider, const Text& token);
    void UpdateUntrustedInfo(const PurchaseResult& purchase);  // nothing changes unless it has both
    const Text& DataNonce() const { return _dataNonce; }
    bool HasFreshNonce() const { return _hasFreshNonce; }  // not after a claim that has brought no next one
    std::int32_t WatchAdCount() const { return _watchAdCount; }

  private:
    RequestFactory& _factory;
    std::string _secret;  // these two in Base64
    Text _dataSecret;
    Text _dataNonce;
    bool _hasFreshNonce = false;
    std::int32_t _watchAdCount = 0;
    Text _country, _currency;
};

}  // namespace bingo
