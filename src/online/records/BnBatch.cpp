#include "online/records/BnBatch.h"

#include "foundation/fields/Fields.h"
#include "online/records/BnBankedReward.h"
#include "online/records/BnEvent.h"
#include "online/records/BnMatch.h"
#include "online/records/BnNewsfeed.h"
#include "online/records/BnSocialPlatform.h"
#include "online/records/BnStart.h"
#include "online/records/ItemTx.h"

namespace bingo {

FIELDS(BnBatchMatchReportResponse, ApplyItemInstanceDeltaResponse, MatchReportResponse, NewsfeedSyncResponse,
       EventSyncResponse, SocialPlatformStatUpdateResponse, BankedRewardAddResponse)
FIELDS(BnBatchMatchReportRequest, ApplyItemInstanceDeltaRequest, MatchReportRequest, NewsfeedSyncRequest,
       EventSyncRequest, SocialPlatformStatUpdateRequest, BankedRewardAddFromMatchRequest)
FIELDS(BnBatchEventMatchReportResponse, ApplyItemInstanceDeltaResponse, EventMatchReportResponse,
       NewsfeedSyncResponse, EventSyncResponse, SocialPlatformStatUpdateResponse)
FIELDS(BnBatchEventMatchReportRequest, ApplyItemInstanceDeltaRequest, EventMatchReportRequest,
       NewsfeedSyncRequest, EventSyncRequest, SocialPlatformStatUpdateRequest)
FIELDS(BnBatchItemTxRunResponse, ApplyItemInstanceDeltaResponse, ItemTxRunResponse)
FIELDS(BnBatchItemTxRunRequest, ApplyItemInstanceDeltaRequest, ItemTxRunRequest)

}  // namespace bingo
