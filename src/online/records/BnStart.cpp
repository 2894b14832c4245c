#include "online/records/BnStart.h"

#include "foundation/fields/Fields.h"
#include "online/records/BnBankedReward.h"
#include "online/records/BnBonusReward.h"
#include "online/records/BnChallenge.h"
#include "online/records/BnEvent.h"
#include "online/records/BnNewsfeed.h"
#include "online/records/BnSocialPlatform.h"
#include "online/records/BnStaticData.h"
#include "online/records/DailyReward.h"
#include "online/records/HealthCheck.h"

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
