#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/ProductKey.h"

namespace bingo {

// Codes that a player redeems.
class ProductKeyClient : public ItemServiceClient {
  public:
    using ItemServiceClient::ItemServiceClient;

    ServiceRequest<GetProductsResponse> GetProducts();
    ServiceRequest<GetProductKeyRedemptionsResponse> GetProductKeyRedemptions();
    ServiceRequest<RedeemProductKeyResponse> RedeemProductKey(const Text& prodKey);
};

}  // namespace bingo
