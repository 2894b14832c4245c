#pragma once
#include "online/records/ItemTx.h"
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

struct BnBankedRewardSyncRequest;
struct BnBankedRewardSyncResponse;
struct BnBonusRewardNextScheduledRequest;
struct BnBonusRewardNextScheduledResponse;
struct BnChallengeCreateRequest;
struct BnChallengeCreateResponse;
struct BnEventSyncResponse;
struct BnNewsfeedSyncRequest;
struct BnNewsfeedSyncResponse;
struct BnSocialPlatformStatUserRequest;
struct BnSocialPlatformStatUserResponse;
struct BnStaticDataRequest;
struct BnStaticDataResponse;
struct BnUserDto;
struct ConfigDto;
struct StartDailyRewardRequest;
struct StartDailyRewardResponse;
struct StartGiftingSystemResponse;

// One start request for most services. Include the headers of the parts that you use.

struct BnStartResponse {
    std::shared_ptr<StartDailyRewardResponse> dailyRewardsStartResponse;
    std::shared_ptr<StartItemTxSystemResponse> itemTxSystemStartResponse;
    std::shared_ptr<StartGiftingSystemResponse> giftingSystemStartResponse;
    std::shared_ptr<BnUserDto> userData;
    std::shared_ptr<BnChallengeCreateResponse> challengeCreateResponse;
    std::shared_ptr<BnEventSyncResponse> userEventsGetResponse;
    std::shared_ptr<BnStaticDataResponse> staticDataResponse;
    std::shared_ptr<BnNewsfeedSyncResponse> newsfeedSyncResponse;
    std::shared_ptr<BnBonusRewardNextScheduledResponse> bonusRewardNextScheduledResponse;
    std::shared_ptr<BnSocialPlatformStatUserResponse> socialPlatformStatUserResponse;
    std::shared_ptr<BnBankedRewardSyncResponse> bankedRewardSyncResponse;
};
struct BnStartRequest {
    using Route = Post<"/bnstart", BnStartResponse>;
    Text clientType;
    std::int32_t contentSupportVersion = 0;
    std::shared_ptr<StartDailyRewardRequest> startDailyRewardRequest;
    std::shared_ptr<BnChallengeCreateRequest> challengeRefreshRequest;
    std::shared_ptr<BnStaticDataRequest> staticDataRequest;
    std::shared_ptr<BnNewsfeedSyncRequest> newsfeedSyncRequest;
    std::shared_ptr<BnBonusRewardNextScheduledRequest> bonusRewardNextScheduledRequest;
    std::shared_ptr<BnSocialPlatformStatUserRequest> socialPlatformStatUserRequest;
    std::shared_ptr<BnBankedRewardSyncRequest> bankedRewardSyncRequest;
    std::shared_ptr<ConfigDto> Config;  // facts about the player, such as the year of birth
};

// Items that the player has won or spent without a request to the services.

struct BnItemInstanceDeltaDto {
    std::int64_t ItemDefId = 0;
    std::int64_t Quantity = 0;  // negative: spent
};
struct BnApplyItemInstanceDeltaResponse {
    TEXTS(RequestResult, Success, Failure);
    Text Result;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
};
struct BnApplyItemInstanceDeltaRequest {
    using Route =
        Post<"/bnstart/apply", BnApplyItemInstanceDeltaResponse, Access::Session, IfLost::IsRetried>;
    List<BnItemInstanceDeltaDto> Deltas;
};

struct BnSyncResponse {
    std::shared_ptr<BnUserDto> BnUser;
    std::shared_ptr<GetInventoryResponse> ItemTxGetInventoryResponse;
};
struct BnSyncRequest {
    using Route = Post<"/bn/sync", BnSyncResponse>;
};

struct BnRewardLinkResponse {
    TEXTS(RequestResult, Success, Failure_NotLinked, Failure_ItemTx, Failure_Unknown);
    Text Result;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
};
struct BnRewardLinkRequest {
    using Route = Post<"/bnstart/linkreward", BnRewardLinkResponse>;
    Text Provider;  // "Facebook" or "Email"
};

struct BnRewardMigrationResponse {
    TEXTS(RequestResult, Success, Failure_AlreadyClaimed, Failure_NoLinks, Failure_NotEligible,
          Failure_ItemTx, Failure_Unknown);
    Text Result;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
};
struct BnRewardMigrationRequest {
    using Route = Post<"/bnstart/migrationreward", BnRewardMigrationResponse>;
};

}  // namespace bingo
