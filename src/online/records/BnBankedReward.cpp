#include "online/records/BnBankedReward.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnBankedRewardInstanceDto, Quantity)
FIELDS(BnBankedRewardDefDto, Ab, StartQuantity, MaxQuantity, RewardFactor)
FIELDS(BnBankedRewardDto, ItemDefId, Instance, RewardDef)
FIELDS(BnBankedRewardSyncResponse, Result, Items)
FIELDS(BnBankedRewardSyncRequest, Ab)
FIELDS(BnBankedRewardClaimResponse, Result, Rewards, TxOutput, Items)
FIELDS(BnBankedRewardClaimRequest, Ab)
FIELDS(BnBankedRewardAddFromMatchRequest, Ab, RoomAb, RoomId, CardNumber, BonusBingoCount)
FIELDS(BnBankedRewardAddRequest, Ab, Items)
FIELDS(BnBankedRewardAddResponse, Result, ItemsAdded, Items)

}  // namespace bingo
