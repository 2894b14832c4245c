#pragma once
#include "online/request/Route.h"

namespace bingo {

struct BnApplyItemInstanceDeltaRequest;
struct BnApplyItemInstanceDeltaResponse;
struct BnBankedRewardAddFromMatchRequest;
struct BnBankedRewardAddResponse;
struct BnEventMatchReportRequest;
struct BnEventMatchReportResponse;
struct BnEventSyncRequest;
struct BnEventSyncResponse;
struct BnMatchReportRequest;
struct BnMatchReportResponse;
struct BnNewsfeedSyncRequest;
struct BnNewsfeedSyncResponse;
struct BnSocialPlatformStatUpdateRequest;
struct BnSocialPlatformStatUpdateResponse;
struct ItemTxResponse;
struct RunItemTxRequest;

// Several requests in one, each with its own response. Include the headers of the parts that you use.

// Sent at the end of a match of the story.
struct BnBatchMatchReportResponse {
    std::shared_ptr<BnApplyItemInstanceDeltaResponse> ApplyItemInstanceDeltaResponse;
    std::shared_ptr<BnMatchReportResponse> MatchReportResponse;
    std::shared_ptr<BnNewsfeedSyncResponse> NewsfeedSyncResponse;
    std::shared_ptr<BnEventSyncResponse> EventSyncResponse;
    std::shared_ptr<BnSocialPlatformStatUpdateResponse> SocialPlatformStatUpdateResponse;
    std::shared_ptr<BnBankedRewardAddResponse> BankedRewardAddResponse;
};
struct BnBatchMatchReportRequest {
    using Route =
        Post<"/bn/batch/match/report", BnBatchMatchReportResponse, Access::Session, IfLost::IsRetried>;
    std::shared_ptr<BnApplyItemInstanceDeltaRequest> ApplyItemInstanceDeltaRequest;
    std::shared_ptr<BnMatchReportRequest> MatchReportRequest;
    std::shared_ptr<BnNewsfeedSyncRequest> NewsfeedSyncRequest;
    std::shared_ptr<BnEventSyncRequest> EventSyncRequest;
    std::shared_ptr<BnSocialPlatformStatUpdateRequest> SocialPlatformStatUpdateRequest;
    std::shared_ptr<BnBankedRewardAddFromMatchRequest> BankedRewardAddFromMatchRequest;
};

// Sent at the end of an event's match.
struct BnBatchEventMatchReportResponse {
    std::shared_ptr<BnApplyItemInstanceDeltaResponse> ApplyItemInstanceDeltaResponse;
    std::shared_ptr<BnEventMatchReportResponse> EventMatchReportResponse;
    std::shared_ptr<BnNewsfeedSyncResponse> NewsfeedSyncResponse;
    std::shared_ptr<BnEventSyncResponse> EventSyncResponse;
    std::shared_ptr<BnSocialPlatformStatUpdateResponse> SocialPlatformStatUpdateResponse;
};
struct BnBatchEventMatchReportRequest {
    using Route = Post<"/bn/batch/event/match/report", BnBatchEventMatchReportResponse, Access::Session,
                       IfLost::IsRetried>;
    std::shared_ptr<BnApplyItemInstanceDeltaRequest> ApplyItemInstanceDeltaRequest;
    std::shared_ptr<BnEventMatchReportRequest> EventMatchReportRequest;
    std::shared_ptr<BnNewsfeedSyncRequest> NewsfeedSyncRequest;
    std::shared_ptr<BnEventSyncRequest> EventSyncRequest;
    std::shared_ptr<BnSocialPlatformStatUpdateRequest> SocialPlatformStatUpdateRequest;
};

struct BnBatchItemTxRunResponse {
    std::shared_ptr<BnApplyItemInstanceDeltaResponse> ApplyItemInstanceDeltaResponse;
    std::shared_ptr<ItemTxResponse> ItemTxRunResponse;
};
struct BnBatchItemTxRunRequest {
    using Route = Post<"/bn/batch/itemtx/run", BnBatchItemTxRunResponse>;
    std::shared_ptr<BnApplyItemInstanceDeltaRequest> ApplyItemInstanceDeltaRequest;
    std::shared_ptr<RunItemTxRequest> ItemTxRunRequest;
};

}  // namespace bingo
