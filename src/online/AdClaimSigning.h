#pragma once
#include <string>

#include "foundation/fields/Values.h"

namespace bingo {

// What a player claims for a watched advert travels as "digest.json". The game makes it and the services
// check it, each with both secrets in Base64.
struct AdClaimPayload {
    Text provider;
    Text payload;    // the advert's token
    Text signature;  // the nonce, which is good for one claim
};

// Empty when a secret is no Base64.
std::string SignAdClaim(const AdClaimPayload& claim, std::string_view clientSecret,
                        std::string_view dataSecret);

}  // namespace bingo
