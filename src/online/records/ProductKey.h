#pragma once
#include "online/records/ItemTx.h"
#include "online/request/Route.h"

namespace bingo {

// Codes that a player redeems once.

struct Product {
    std::int64_t id = 0;
    Text name;
    Text productDescription;
    Date creationTime;
};
struct ProductKey {
    Text key;
    std::int32_t redeemed = 0;
};
struct ProductKeyRedemption {
    std::int64_t user_id = 0;
    Text prodKey;
    Date redeemTime;
    std::shared_ptr<bingo::Product> product;
};

ENUM(RedeemProductKeyResult, Undefined, Success, Failure_KeyUnknown, Failure_KeyInUse, Failure_KeyExpired)

struct RedeemProductKeyResponse {
    using Result = RedeemProductKeyResult;
    Result result = Result::Undefined;
    std::int64_t user_id = 0;
    List<ProductKeyRedemption> productKeyRedemptions;
    std::int64_t itemTx_id = 0;
    std::shared_ptr<ItemTxResponse::TxOutputDto> itemTxOutput;
};
struct RedeemProductKeyRequest {
    using Route = Get<"/redeemproductkey/{prodKey}", RedeemProductKeyResponse, Access::SessionOrExternal>;
    Text prodKey;
};

struct GetProductsResponse {
    List<Product> products;
};
struct GetProductsRequest {
    using Route = Get<"/products", GetProductsResponse, Access::OptionalOrExternal>;
};
struct GetProductKeyRedemptionsResponse {
    std::int64_t user_id = 0;
    List<ProductKeyRedemption> productKeyRedemptions;
};
struct GetProductKeyRedemptionsRequest {
    using Route = Get<"/productkeyredemptions", GetProductKeyRedemptionsResponse, Access::SessionOrExternal>;
};

}  // namespace bingo
