#include "online/AdClaimSigning.h"

#include <algorithm>

#include "foundation/Log.h"
#include "foundation/fields/Convert.h"
#include "foundation/saving/Bytes.h"
#include "foundation/saving/Hash.h"

namespace bingo {

FIELDS(AdClaimPayload, provider, payload, signature)

std::string SignAdClaim(const AdClaimPayload& claim, std::string_view clientSecret,
                        std::string_view dataSecret) {
    std::string key, share;
    try {
        key = FromBase64(clientSecret);
        share = FromBase64(dataSecret);
    } catch (const std::invalid_argument&) {
        LogError("The claim for an advert can't be signed: a secret is not Base64");
        return "";
    }
    key.resize(std::min(key.size(), share.size()));
    for (std::size_t i = 0; i < key.size(); ++i)
        key[i] ^= share[i];

    const std::string json = ToJson(claim);
    return ToBase64(Sha1Hash(ToBase64(key) + json)) + "." + json;
}

}  // namespace bingo
