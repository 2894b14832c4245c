#include "online/clients/IapClient.h"

#include "foundation/saving/Bytes.h"
#include "online/AdClaimSigning.h"
#include "online/request/RequestFactory.h"

namespace bingo {

ServiceRequest<StartIapSystemResponse> IapClient::Start(const StartIapSystemRequest& request) {
    return _factory.Call(request).WithSuccessHandler(
        [this](const StartIapSystemResponse& response) { Start(response); });
}

void IapClient::Start(const StartIapSystemResponse& response) {
    _country = response.Country;
    _currency = response.Currency;
    _dataSecret = response.dataCRC;
    _dataNonce = response.dataSignature;
    _hasFreshNonce = !_dataNonce.empty();
    _watchAdCount = response.watchAdCount;
}

ServiceRequest<GetCatalogsResponse> IapClient::RefreshCatalogs(List<CatalogUID> catalogs) {
    return _factory.Call(
        GetCatalogsRequest{.catalogs = catalogs, .country = _country, .currency = _currency});
}

ServiceRequest<VerifyPurchaseResponse> IapClient::VerifyPurchase(Text purchaseClientType,
                                                                 List<PurchaseRequest> requests) {
    return _factory.Call(VerifyPurchaseRequest{purchaseClientType, requests});
}

ServiceRequest<VerifyPurchaseResponse> IapClient::VerifyPurchase(Text purchaseClientType, Text productId,
                                                                 Text base64ReceiptData, float price,
                                                                 Text currency, Text cookie) {
    return VerifyPurchase(purchaseClientType,
                          {PurchaseRequest{productId, base64ReceiptData, price, currency, cookie}});
}

ServiceRequest<VerifyVCPurchaseResponse> IapClient::VerifyVCPurchase(List<VCPurchaseRequest> requests) {
    return _factory.Call(VerifyVCPurchaseRequest{requests});
}

ServiceRequest<ClaimEscrowRewardsResponse> IapClient::ClaimAllEscrowRewards() {
    return _factory.Call<ClaimEscrowRewardsRequest>();
}

ServiceRequest<CheckForUnresolvedPurchasesResponse> IapClient::CheckForUnresolvedPurchases() {
    return _factory.Call<CheckForUnresolvedPurchasesRequest>();
}

ServiceRequest<AddPendingPurchaseResponse> IapClient::AddPendingPurchase(Text offerToken, Text language,
                                                                         Text description,
                                                                         Text platformUserId,
                                                                         Text purchaseClientType) {
    return _factory.Call(
        AddPendingPurchaseRequest{purchaseClientType, platformUserId, description, language, offerToken});
}

ServiceRequest<CancelPendingPurchaseResponse> IapClient::CancelPendingPurchase(Text orderId,
                                                                               Text platformUserId) {
    return _factory.Call(CancelPendingPurchaseRequest{.PlatformUserId = platformUserId, .OrderId = orderId});
}

void IapClient::SetClientSecret(std::string_view secret) {
    _secret = ToBase64(secret);
}

std::string IapClient::SignWatchAdPayload(const Text& provider, const Text& token) {
    _hasFreshNonce = false;
    return SignAdClaim({provider, token, _dataNonce}, _secret, _dataSecret);
}

void IapClient::UpdateUntrustedInfo(const PurchaseResult& purchase) {
    if (const std::optional<AdClaim> next = ReadAdClaim(purchase)) {
        _dataNonce = next->Nonce;
        _hasFreshNonce = true;
        _watchAdCount = next->WatchAdCount;
    }
}

}  // namespace bingo
