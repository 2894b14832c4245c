#pragma once
#include "online/records/Iap.h"
#include "server/Services.h"

namespace bingo {

// The keys with which a user's game signs claims for adverts. Created on first use.
struct AdvertKeys {
    std::string DataSecret;  // in Base64
    std::string Nonce;
};
AdvertKeys GetAdvertKeys(Services& services, std::int64_t userId);
int CountTokensOfToday(Services& services, std::int64_t userId);  // in UTC days

// Checks a claim for a service that pays for adverts itself. On SUCCESS a watched advert is used up, and the
// result has the next nonce.
PurchaseResult ClaimWatchedAdvert(Services& services, std::int64_t userId, std::string_view signedClaim);

}  // namespace bingo
