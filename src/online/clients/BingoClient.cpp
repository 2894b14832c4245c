#include "online/clients/BingoClient.h"

#include "online/clients/AccountClient.h"
#include "online/clients/AnalyticsClient.h"
#include "online/clients/BingoServicesClient.h"
#include "online/clients/BnBankedRewardClient.h"
#include "online/clients/BnBonusRewardClient.h"
#include "online/clients/BnChallengeClient.h"
#include "online/clients/BnEventClient.h"
#include "online/clients/BnGachaClient.h"
#include "online/clients/BnGiftingClient.h"
#include "online/clients/BnLeaderboardClient.h"
#include "online/clients/BnMatchClient.h"
#include "online/clients/BnNewsfeedClient.h"
#include "online/clients/BnSocialClient.h"
#include "online/clients/BnSocialPlatformClient.h"
#include "online/clients/DailyRewardClient.h"
#include "online/clients/DeepLinkClient.h"
#include "online/clients/HealthcheckClient.h"
#include "online/clients/IapClient.h"
#include "online/clients/ItemTxClient.h"
#include "online/clients/MatchClient.h"
#include "online/clients/ProductKeyClient.h"
#include "online/clients/SocialClient.h"

namespace bingo {

BingoClient::BingoClient(RequestFactory& factory, Clock& clock)
    : AccountClient(new class AccountClient(factory)),
      HealthcheckClient(new class HealthcheckClient(*AccountClient, clock, factory)),
      SocialClient(new class SocialClient(factory)),
      MatchClient(new class MatchClient(factory)),
      LeaderboardClient(new BnLeaderboardClient(factory, clock, std::chrono::minutes(5))),
      ItemTxClient(new class ItemTxClient(factory)),
      IapClient(new class IapClient(factory)),
      ProductKeyClient(new class ProductKeyClient(factory, *ItemTxClient)),
      DailyRewardClient(new class DailyRewardClient(factory, clock, ItemTxClient.get(), IapClient.get())),
      DeepLinkClient(new class DeepLinkClient(factory)),
      AnalyticsClient(new class AnalyticsClient(factory)),
      BnBonusRewardClient(new class BnBonusRewardClient(factory, *ItemTxClient)),
      BnGachaClient(new class BnGachaClient(factory, *ItemTxClient)),
      BnGiftingClient(new class BnGiftingClient(factory, *ItemTxClient)),
      BnChallengeClient(new class BnChallengeClient(factory, *ItemTxClient, clock)),
      BnMatchClient(new class BnMatchClient(factory, *ItemTxClient)),
      BnEventClient(new class BnEventClient(factory, *ItemTxClient)),
      BnSocialClient(new class BnSocialClient(factory, *ItemTxClient)),
      BnSocialPlatformClient(new class BnSocialPlatformClient()),
      BnNewsfeedClient(new class BnNewsfeedClient(factory)),
      BnBankedRewardClient(new class BnBankedRewardClient(factory, *ItemTxClient)),
      ServiceClient(new BingoServicesClient(factory, *ItemTxClient, *BnChallengeClient, *BnNewsfeedClient)) {}

BingoClient::~BingoClient() = default;

}  // namespace bingo
