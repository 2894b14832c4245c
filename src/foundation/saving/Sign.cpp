#include "foundation/saving/Sign.h"

#include <openssl/hmac.h>

#include "foundation/saving/Bytes.h"
#include "foundation/saving/Hash.h"
#include "foundation/saving/LittleEndian.h"

namespace bingo {

bool ISign::IsSigned(std::string_view payload, std::string_view signature) const {
    return IsSameSecret(signature, Sign(payload));
}

std::string XxHashSigner::Sign(std::string_view payload) const {
    return ToLittleEndian(XxHashEx::Hash(ToLittleEndian(XxHashEx::Hash(payload, _k0)), _k1));
}

std::string SignHmacSha1::Sign(std::string_view payload) const {
    std::string signature(SignatureBytesCount(), '\0');
    HMAC(EVP_sha1(), _key.data(), static_cast<int>(_key.size()), Unsigned(payload), payload.size(),
         Unsigned(signature), nullptr);
    return signature;
}

}  // namespace bingo
