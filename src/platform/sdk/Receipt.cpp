#include "platform/sdk/Receipt.h"

#include "foundation/fields/Convert.h"
#include "foundation/saving/Bytes.h"
#include "foundation/saving/Sign.h"

namespace bingo {

FIELDS(StoreOrder, OrderId, ProductId, Price, Currency, Time)

std::string SignReceipt(const StoreOrder& order, std::string_view secret) {
    const std::string payload = ToJson(order);
    return ToBase64(SignHmacSha1(secret).Sign(payload) + payload);
}

std::optional<StoreOrder> ReadReceipt(std::string_view receipt, std::string_view secret) {
    std::string bytes;
    try {
        bytes = FromBase64(receipt);
    } catch (const std::invalid_argument&) {
        return std::nullopt;
    }
    const SignHmacSha1 signer(secret);
    const std::size_t split = signer.SignatureBytesCount();
    if (bytes.size() <= split || !signer.IsSigned(bytes.substr(split), bytes.substr(0, split)))
        return std::nullopt;
    return FromJson<StoreOrder>(bytes.substr(split));
}

}  // namespace bingo
