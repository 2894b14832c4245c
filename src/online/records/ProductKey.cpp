#include "online/records/ProductKey.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(Product, id, name, productDescription, creationTime)
FIELDS(ProductKey, key, redeemed)
FIELDS(ProductKeyRedemption, user_id, prodKey, redeemTime, product)
FIELDS(RedeemProductKeyResponse, result, user_id, productKeyRedemptions, itemTx_id, itemTxOutput)
FIELDS(RedeemProductKeyRequest, prodKey)
FIELDS(GetProductsResponse, products)
FIELDS(GetProductsRequest)
FIELDS(GetProductKeyRedemptionsResponse, user_id, productKeyRedemptions)
FIELDS(GetProductKeyRedemptionsRequest)

}  // namespace bingo
