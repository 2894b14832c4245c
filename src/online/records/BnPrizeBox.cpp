#include "online/records/BnPrizeBox.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnPrizeBoxDefDto, Level, MinItemQuantity, MaxItemQuantity)
FIELDS(BnPrizeBoxTierDto, Id, Name, Tier)
FIELDS(BnPrizeBoxUnlockPolicyDto, ItemDefId, IntervalQuantity, IntervalSeconds)
FIELDS(BnPrizeBoxInstanceDto, Id, SlotIndex, DateUnlocked, DefDto, TierDto, UnlockPolicyDto)
FIELDS(BnPrizeBoxSyncResponse, Instances)
FIELDS(BnPrizeBoxSyncRequest)
FIELDS(BnPrizeBoxUnlockResponse, Result, Instances)
FIELDS(BnPrizeBoxUnlockRequest, Ab, SlotIndex)
FIELDS(BnPrizeBoxConsumeResponse, Result, Rewards, TxOutput, Instances)
FIELDS(BnPrizeBoxConsumeRequest, Ab, SlotIndex, ProcessUnlockPolicy)
FIELDS(BnPrizeBoxPurchaseResponse, Result, Rewards, TxOutput, Instances)
FIELDS(BnPrizeBoxPurchaseRequest, Ab, ProductId)
FIELDS(BnPrizeBoxAddResponse, Result, SlotIndexChanged, Instances)
FIELDS(BnPrizeBoxAddRequest, Ab)

}  // namespace bingo
