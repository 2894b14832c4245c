#pragma once
#include <string>

#include "foundation/fields/Values.h"

namespace bingo {

// A claim for a watched advert. It is sent as a digest, a dot and the JSON of this record; the services check
// it by computing the digest again.
struct AdClaimPayload {
    Text provider;
    Text payload;    // the advert's token, if it has one
    Text signature;  // a nonce, valid for one claim
};

// Returns the signed claim, or an empty text if one of the secrets isn't Base64.
std::string SignAdClaim(const AdClaimPayload& claim, std::string_view clientSecret,
                        std::string_view dataSecret);

}  // namespace bingo
