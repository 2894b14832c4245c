#include "online/clients/ProductKeyClient.h"

namespace bingo {

ServiceRequest<GetProductsResponse> ProductKeyClient::GetProducts() {
    return _factory.Call<GetProductsRequest>();
}

ServiceRequest<GetProductKeyRedemptionsResponse> ProductKeyClient::GetProductKeyRedemptions() {
    return _factory.Call<GetProductKeyRedemptionsRequest>();
}

ServiceRequest<RedeemProductKeyResponse> ProductKeyClient::RedeemProductKey(const Text& prodKey) {
    return CallAndApply(RedeemProductKeyRequest{prodKey}, &RedeemProductKeyResponse::itemTxOutput);
}

}  // namespace bingo
