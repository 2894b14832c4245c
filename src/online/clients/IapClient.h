#pragma once
#include "online/records/Iap.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class RequestFactory;

// Store catalogues, purchases and rewards for adverts. Callers must apply the outputs in its responses.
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

    // For stores whose payments take time to complete.
    ServiceRequest<AddPendingPurchaseResponse> AddPendingPurchase(Text offerToken, Text language,
                                                                  Text description, Text platformUserId,
                                                                  Text purchaseClientType);
    ServiceRequest<CancelPendingPurchaseResponse> CancelPendingPurchase(Text orderId, Text platformUserId);

    // Each claim for a watched advert is signed with a nonce. If it succeeds, its response contains the next
    // one:
    //
    //     request.wadPayload = iap.SignWatchAdPayload(PurchaseClientType::VUNGLE, token);
    //     iap.UpdateUntrustedInfo(*response.purchase);
    void SetClientSecret(std::string_view secret);
    std::string SignWatchAdPayload(const Text& provider, const Text& token);
    // Ignores a purchase unless it succeeded, and has a count and a nonce.
    void UpdateUntrustedInfo(const PurchaseResult& purchase);
    const Text& DataNonce() const { return _dataNonce; }
    bool HasFreshNonce() const { return _hasFreshNonce; }  // whether an unused nonce is at hand
    std::int32_t WatchAdCount() const { return _watchAdCount; }

  private:
    RequestFactory& _factory;
    std::string _secret;  // in Base64, like _dataSecret
    Text _dataSecret;
    Text _dataNonce;
    bool _hasFreshNonce = false;
    std::int32_t _watchAdCount = 0;
    Text _country, _currency;
};

}  // namespace bingo
