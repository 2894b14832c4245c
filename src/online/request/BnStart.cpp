#include "online/request/BnStart.h"

#include "foundation/Fields.h"
#include "online/request/BnBankedReward.h"
#include "online/request/BnBonusReward.h"
#include "online/request/BnChallenge.h"
#include "online/request/BnEvent.h"
#include "online/request/BnNewsfeed.h"
#include "online/request/BnSocialPlatform.h"
#include "online/request/BnStaticData.h"
#include "online/request/DailyReward.h"
#include "online/request/HealthCheck.h"

namespace bingo {

FIELDS(BnStartResponse, dailyRewardsStartResponse, itemTxSystemStartResponse, giftingSystemStartResponse,
       userData, challengeCreateResponse, userEventsGetResponse, staticDataResponse, newsfeedSyncResponse,
       bonusRewardNextScheduledResponse, socialPlatformStatUserResponse, bankedRewardSyncResponse)
FIELDS(BnStartRequest, clientType, contentSupportVersion, startDailyRewardRequest, challengeRefreshRequest,
       staticDataRequest, newsfeedSyncRequest, bonusRewardNextScheduledRequest, socialPlatformStatUserRequest,
       bankedRewardSyncRequest, Config)
FIELDS(BnItemInstanceDeltaDto, ItemDefId, Quantity)
FIELDS(BnApplyItemInstanceDeltaResponse, Result, TxOutput)
FIELDS(BnApplyItemInstanceDeltaRequest, Deltas)
FIELDS(BnSyncResponse, BnUser, ItemTxGetInventoryResponse)
FIELDS(BnSyncRequest)
FIELDS(BnRewardLinkResponse, Result, TxOutput)
FIELDS(BnRewardLinkRequest, Provider)
FIELDS(BnRewardMigrationResponse, Result, TxOutput)
FIELDS(BnRewardMigrationRequest)

}  // namespace bingo
