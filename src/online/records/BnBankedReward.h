#pragma once
#include "online/records/BnCommon.h"
#include "online/records/ItemTx.h"
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

// A bank that fills with the matches of the story, up to a limit. A claim pays it out.

TEXTS(BnBankedRewardResult, SUCCESS, FAILED_INSUFFICIENT_FUNDS, FAILED_NO_ITEMS, FAILED_SERVICE_UNAVAILABLE);

struct BnBankedRewardInstanceDto {
    std::int64_t Quantity = 0;
};
struct BnBankedRewardDefDto {
    Text Ab;
    std::int64_t StartQuantity = 0;
    std::int64_t MaxQuantity = 0;
    float RewardFactor = 0;
};
struct BnBankedRewardDto {
    std::int64_t ItemDefId = 0;
    std::shared_ptr<BnBankedRewardInstanceDto> Instance;
    std::shared_ptr<BnBankedRewardDefDto> RewardDef;
};

struct BnBankedRewardSyncResponse {
    Text Result;
    List<BnBankedRewardDto> Items;
};
struct BnBankedRewardSyncRequest {
    using Route = Post<"/bnBankedRewardSync", BnBankedRewardSyncResponse>;
    Text Ab;
};

struct BnBankedRewardClaimResponse {
    Text Result;
    List<BnItemQuantityDto> Rewards;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
    List<BnBankedRewardDto> Items;
};
struct BnBankedRewardClaimRequest {
    using Route = Post<"/bnBankedRewardClaim", BnBankedRewardClaimResponse>;
    Text Ab;
};

// Sent within the report of a match of the story.
struct BnBankedRewardAddFromMatchRequest {
    Text Ab;
    Text RoomAb;
    std::int64_t RoomId = 0;
    std::int32_t CardNumber = 0;
    std::int32_t BonusBingoCount = 0;
};

struct BnBankedRewardAddRequest {
    Text Ab;
    List<BnItemQuantityDto> Items;
};
struct BnBankedRewardAddResponse {
    Text Result;
    List<BnItemQuantityDto> ItemsAdded;
    List<BnBankedRewardDto> Items;
};

}  // namespace bingo
