#pragma once
#include <memory>

namespace bingo {

class Clock;
class RequestFactory;

// The game's clients, except for the GiftingClient, which the gifting controller has. Include the header of
// the one that you call:
//
//     #include "online/clients/BnSocialClient.h"
//     client.BnSocialClient->RewardInvite().WithSuccessHandler(…).Execute();
struct BingoClient {
    BingoClient(RequestFactory& factory, Clock& clock);
    ~BingoClient();

    // Each may use the clients above it.
    const std::unique_ptr<class AccountClient> AccountClient;
    const std::unique_ptr<class HealthcheckClient> HealthcheckClient;
    const std::unique_ptr<class SocialClient> SocialClient;
    const std::unique_ptr<class MatchClient> MatchClient;
    const std::unique_ptr<class BnLeaderboardClient> LeaderboardClient;
    const std::unique_ptr<class ItemTxClient> ItemTxClient;
    const std::unique_ptr<class IapClient> IapClient;
    const std::unique_ptr<class ProductKeyClient> ProductKeyClient;
    const std::unique_ptr<class DailyRewardClient> DailyRewardClient;
    const std::unique_ptr<class DeepLinkClient> DeepLinkClient;
    const std::unique_ptr<class AnalyticsClient> AnalyticsClient;
    const std::unique_ptr<class BnBonusRewardClient> BnBonusRewardClient;
    const std::unique_ptr<class BnGachaClient> BnGachaClient;
    const std::unique_ptr<class BnGiftingClient> BnGiftingClient;
    const std::unique_ptr<class BnChallengeClient> BnChallengeClient;
    const std::unique_ptr<class BnMatchClient> BnMatchClient;
    const std::unique_ptr<class BnEventClient> BnEventClient;
    const std::unique_ptr<class BnSocialClient> BnSocialClient;
    const std::unique_ptr<class BnSocialPlatformClient> BnSocialPlatformClient;
    const std::unique_ptr<class BnNewsfeedClient> BnNewsfeedClient;
    const std::unique_ptr<class BnBankedRewardClient> BnBankedRewardClient;
    const std::unique_ptr<class BingoServicesClient> ServiceClient;
};

}  // namespace bingo
