#pragma once
#include "online/records/Iap.h"
#include "server/Services.h"

namespace bingo {

// With which a user signs his claims. They are made when they are first asked for.
struct AdvertKeys {
    std::string DataSecret;  // in Base64
    std::string Nonce;
};
AdvertKeys GetAdvertKeys(Services& services, std::int64_t userId);
int CountTokensOfToday(Services& services, std::int64_t userId);  // by days of UTC

// For a service that pays for an advert by itself. On SUCCESS a watched advert is used up, and the result
// carries the next nonce.
PurchaseResult ClaimWatchedAdvert(Services& services, std::int64_t userId, std::string_view signedClaim);

}  // namespace bingo
