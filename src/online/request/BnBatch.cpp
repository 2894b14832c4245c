#include "online/request/BnBatch.h"

#include "foundation/Fields.h"
#include "online/request/BnBankedReward.h"
#include "online/request/BnEvent.h"
#include "online/request/BnMatch.h"
#include "online/request/BnNewsfeed.h"
#include "online/request/BnSocialPlatform.h"
#include "online/request/BnStart.h"
#include "online/request/ItemTx.h"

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
